#include "analytics/FirebaseAnalytic.h"
#include "analytics/Analytic.h"
#include "analytics/AppCheck.h"
#include "analytics/PlayerCard.h"
#include "analytics/Vocabulary.h"
#include "core/ApplicationModes.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/TagConfigProvider.h"
#include "engine/Format.h"
#include "model/Player.h"

namespace bingo {

namespace {

constexpr int LongestName = 40, LongestProperty = 36;
constexpr int MostWaiting = 300; // reports, for a player who never signs in to the server

}

FirebaseAnalytic::FirebaseAnalytic(Ref<Component> host, Held<ApplicationAnalytics> service)
    : host(host), service(service), reports("FirebaseEventsQueue", MostWaiting, service)
{
    isDependenciesChecked = isAppStarted = false;
    if(CreateApp()) CheckDependencies().Forget();
}

// ---- Its start, once the device has been checked and the player has agreed

bool FirebaseAnalytic::CreateApp()
{
    AppCheck::Install();
    try { service->Start(Configuration::Instance().firebaseConfig.Reveal()); }
    catch(...) {
        Analytic::ReportError("error_fb_init", "[FirebaseAnalytic] FirebaseApp.Create threw:", "ANALYTIC");
        return false;
    }
    if(Configuration::IsServiceOn("ATTESTATION")) AppCheck::Observe();
    return true;
}

Task<> FirebaseAnalytic::CheckDependencies()
{
    auto status = co_await service->CheckDependencies();
    if(status != ApplicationAnalytics::Available) {
        Analytic::ReportError("error_fb_dep_" + status,
            fmt::format("[FirebaseAnalytic] CheckAndFixDependencies returned {}. AI / RemoteConfig will not start.", status), "ANALYTIC");
        co_return;
    }
    isDependenciesChecked = true;
    if(isStarted) Initialize();
}

void FirebaseAnalytic::Start(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager>, ApplicationMode newMode,
    Ref<FriendsList> friendsList)
{
    player = newPlayer;
    userId = playfabId;
    signUpMethod = newMode == ApplicationMode::Full ? "Playfab" : "LightMode";
    card = New<PlayerCard>(player, friendsList, [this](auto& name, auto& value) { SetProperty(name, value); });
    card->IsBrief = true;
    isStarted = true;
    AppCheck::Activate();
    if(isDependenciesChecked) Initialize();
}

void FirebaseAnalytic::Initialize()
{
    if(std::exchange(isInitialized, true)) return;
    service->Tell("collection", "on", {{"session_minutes", 20}});
    SetUserId(false);
    isAppStarted = true;
    FirebaseAppStarted();
}

void FirebaseAnalytic::Login(const std::string& newUserId, bool, const EventParameters&)
{
    bool hasChanged = std::exchange(userId, newUserId) != newUserId;
    if(isInitialized) SetUserId(hasChanged);
    Log("login", {});
}

// From here on the configuration is kept fresh: it may differ from player to player.
void FirebaseAnalytic::SetUserId(bool hasChanged)
{
    if(userId.empty()) return;
    service->Tell("user", userId);
    reports.Open(host);
    SetProperty("playfab_id", boost::json::string(userId));
    SetProperty("sign_up_method", boost::json::string(signUpMethod));
    card->Start();
    auto configuration = BingoResourcesManager::Instance();
    if(!configuration || !configuration->Provider().IsRemote()) return;
    if(!configuration->IsConfigUpdatingStarted()) configuration->StartConfigUpdating();
    else if(hasChanged) configuration->Provider().LoadConfig();
}

// ---- What it is told. All properties are short texts.

void FirebaseAnalytic::SetProperty(const std::string& name, const boost::json::value& value)
{
    std::string text;
    if(value.is_string()) text = Utf16Start(std::string_view(value.get_string()), LongestProperty);
    else if(value.is_bool()) text = name == "purchaser" ? (value.get_bool() ? "1" : "0") : (value.get_bool() ? "True" : "False");
    else if(!value.is_null()) text = WriteJson(value);
    service->Tell("property", name, {{"value", text}});
    if(name == "in_vip_club") service->Tell("property", "VIPsubscriber", {{"value", value.get_bool() ? "1" : "0"}});
}

void FirebaseAnalytic::Log(const std::string& name, const EventParameters& parameters)
{
    reports.Tell({"event", std::string(Utf16Start(name, LongestName)), parameters});
}

void FirebaseAnalytic::InitiatedCheckout(const std::string& itemId, const std::string& itemType, int, const std::string& currency, float price)
{
    Log("begin_checkout", {{"item_id", itemId}, {"item_name", itemType}, {"currency", currency}, {"price", price}});
}

void FirebaseAnalytic::PurchaseCancelled(const std::string& itemId, const std::string& itemType, int, const std::string& currency, float price)
{
    Log("purchase_cancelled", {{"item_id", itemId}, {"item_name", itemType}, {"currency", currency}, {"price", price}});
}

void FirebaseAnalytic::LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
    const std::string& revenueCurrency, const std::string& placement)
{
    Log("ad_impression", {{"ad_platform", monetizationNetwork}, {"ad_source", EnumName(mediationNetwork)}, {"ad_unit_name", placement},
        {"currency", revenueCurrency}, {"value", eventRevenue}});
}

}
