#include "analytics/DevToDevAnalytic.h"
#include "analytics/AnrManager.h"
#include "analytics/PlayerCard.h"
#include "analytics/Vocabulary.h"
#include "core/Configuration.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "model/Player.h"

namespace bingo {

namespace {

constexpr int LongestName = 72, LongestText = 255, MostWaiting = 40;

}

DevToDevAnalytic::DevToDevAnalytic(Held<GameAnalytics> service) : service(service), reports("DevToDevEventsQueue", MostWaiting, service)
{
    isInitialized = false;
}

// ---- Who plays

void DevToDevAnalytic::Start(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager> newAnrManager, ApplicationMode newMode,
    Ref<FriendsList> newFriends)
{
    player = newPlayer;
    anrManager = newAnrManager;
    gameMode = AnalyticItem::GetGameModeValue(newMode);
    userId = playfabId;
    card = New<PlayerCard>(player, newFriends, [this](auto& name, auto& value) { SetProperty(name, value); });
    card->IsBrief = true;
    card->BeforeChanges = [this] { TellRandomNumber(); };
    if(!userId.empty()) Initialize();
}

void DevToDevAnalytic::Initialize()
{
    service->Start(Configuration::ServiceKey("GAME_ANALYTICS"), userId, player->Experience().Level);
    isInitialized = true;
    SetUserId(false).Forget();
    if(anrManager) anrManager->AdStatusChanged.Add(this, &DevToDevAnalytic::TellAdStatus);
    if(store) service->SetStore(store);
    if(!pendingSubscription.empty()) service->Tell("subscription", std::exchange(pendingSubscription, ""));
    Initialized();
}

void DevToDevAnalytic::Login(const std::string& newUserId, bool playFabIdChanged, const EventParameters& parameters)
{
    userId = newUserId;
    if(isInitialized) SetUserId(playFabIdChanged).Forget();
    else if(player) Initialize();
    Log("login", parameters);
}

Task<> DevToDevAnalytic::SetUserId(bool hasChanged)
{
    if(userId.empty()) co_return;
    if(co_await service->GetUserId() != userId) service->SetUserId(userId, !hasChanged);
    reports.Open(player);
    SetProperty("playfab_id", boost::json::string(userId));
    SetProperty(AnalyticItem::GameMode, boost::json::string(gameMode));
    card->Start();
    TellAdStatus();
    TellRandomNumber();
}

void DevToDevAnalytic::SetProperty(const std::string& name, const boost::json::value& value)
{
    // The service has a field of its own for the level.
    if(name == "level_vip") service->Tell("current level", std::to_string(player->Experience().Level));
    bool isEmpty = value.is_null() || (value.is_string() && value.get_string().empty());
    service->Tell(isEmpty ? "property gone" : "property", name, isEmpty ? EventParameters() : EventParameters{{"value", value}});
}

void DevToDevAnalytic::TellAdStatus() { if(anrManager) SetProperty(AnalyticItem::AdBlocked, !anrManager->CanShowAd()); }
void DevToDevAnalytic::TellRandomNumber() { SetProperty("random_number", engine::random.Range(0, 99)); }

// ---- Events by their names

void DevToDevAnalytic::Log(const std::string& name, const EventParameters& parameters)
{
    EventParameters values;
    for(auto& [key, value] : parameters) {
        if(value.is_null() || (value.is_string() && value.get_string().empty())) continue;
        if(value.is_string()) values[key] = Utf16Start(std::string_view(value.get_string()), LongestText);
        else if(value.is_array() || value.is_object()) values[key] = Utf16Start(WriteJson(value), LongestText);
        else values[key] = value;
    }
    reports.Tell({"event", std::string(Utf16Start(name, LongestName)), std::move(values)});
}

void DevToDevAnalytic::SendError(const std::string& name, const std::exception_ptr& failure)
{
    Log(name, failure ? EventParameters{{"exception", Describe(failure)}} : EventParameters());
}

// ---- Real money

void DevToDevAnalytic::Purchase(double price, const std::string& itemId, const std::string&, const std::string& transactionId,
    const std::string& currency, int)
{
    reports.Tell({"purchase", itemId, {{"order", transactionId}, {"price", price}, {"currency", currency}}});
}

void DevToDevAnalytic::LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
    const std::string& revenueCurrency, const std::string& placement)
{
    if(!revenueCurrency.empty() && LowerCase(revenueCurrency) != "usd") return; // the service knows no other currency
    reports.Tell({"advertisement", monetizationNetwork, {{"revenue", eventRevenue}, {"placement", placement}, {"unit", EnumName(mediationNetwork)}}});
}

void DevToDevAnalytic::Subscription(double, const std::string&, const std::string&, const std::string&, const std::string&, const std::string& order)
{
    if(order.empty()) return;
    if(isInitialized && store) service->Tell("subscription", order);
    else pendingSubscription = order;
}

void DevToDevAnalytic::SetStoreController(Ref<Store> newStore)
{
    store = newStore;
    if(isInitialized) service->SetStore(store);
}

Task<bool> DevToDevAnalytic::RestoreSubscriptionHistoryIfNeededAsync()
{
    if(!isInitialized || !store || !co_await service->NeedsSubscriptionHistory()) co_return false;
    service->Tell("subscription history", "");
    co_return true;
}

// ---- The game's own economy

void DevToDevAnalytic::VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
    const std::string& currency)
{
    reports.Tell({"payment", purchaseId, {{"type", product}, {"amount", amountOfProducts}, {"price", price}, {"currency", currency}}});
}

void DevToDevAnalytic::ItemAcquired(const Acquisition& item)
{
    reports.Tell({"accrual", item.item, {{"amount", item.amount}, {"source", item.context}, {"kind", item.realMoney ? "bought" : "earned"}}});
    Log("currency_earned", {{"currency_name", item.item}, {"currency_amount", item.amount}, {"source", item.context},
        {"real_money", item.realMoney}, {"day", item.day}, {"level", item.level}, {"level_vip", item.levelVIP}});
}

void DevToDevAnalytic::StartBingoRound(int gameSpeed, const std::string& bingoGame)
{
    reports.Tell({"progression start", bingoGame, {{"difficulty", gameSpeed}, {"source", std::exchange(previousGame, bingoGame)}}});
}

void DevToDevAnalytic::EndBingoRound(const std::string& bingoGame, int durationSeconds, bool successfulCompletion, const CurrencyAmounts& spent,
    const CurrencyAmounts& roundRewards)
{
    reports.Tell({"progression finish", bingoGame, {{"duration", durationSeconds}, {"success", successfulCompletion}, {"spent", Of(spent)},
        {"earned", Of(roundRewards)}}});
}

}
