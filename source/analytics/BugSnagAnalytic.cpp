/*
 * Turns game reports into breadcrumbs and error entries for the crash reports, and describes the
 * player in their metadata. Breadcrumbs and errors go through the reports member, while the user
 * and the metadata go straight to the service. Start and Login both lead to SetUserId, which acts
 * once the service is started and an id is known. Crash reports from the service are passed on
 * through ErrorRegistered.
 */
#include "analytics/BugSnagAnalytic.h"
#include "analytics/PlayerCard.h"
#include "analytics/Vocabulary.h"
#include "core/Configuration.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "model/Player.h"

namespace bingo {

namespace { constexpr int LongestName = 512, MostWaiting = 40; }

BugSnagAnalytic::BugSnagAnalytic(Held<CrashReports> service) : service(service), reports("BugSnagEventsQueue", MostWaiting, service) {}

void BugSnagAnalytic::Start(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager>, ApplicationMode newMode,
    Ref<FriendsList> friendsList)
{
    // Kept before the switch is looked at, so these values are set even if the service stays off.
    player = newPlayer;
    userId = playfabId;
    gameMode = AnalyticItem::GetGameModeValue(newMode);
    if(!Configuration::IsServiceOn("CRASH_REPORTS")) return; // it goes on collecting
    // This is how an AnrManager that has subscribed to ErrorRegistered learns of freezes.
    service->Start([this](const CrashReport& report) { ErrorRegistered(report); });
    isInitialized = true;
    // A null would reach the service as such, so it is replaced by an empty string.
    card = New<PlayerCard>(player, friendsList, [this](auto& name, auto& value) {
        service->Tell("metadata", name, {{name, value.is_null() ? boost::json::value("") : value}});
    });
    SetUserId();
}

void BugSnagAnalytic::SetUserId()
{
    // After a Start with an empty id nothing happens here until Login brings one. The card exists
    // whenever isInitialized is true and this is reached, since Start makes it before calling.
    if(!isInitialized || userId.empty()) return;
    service->Tell("user", userId);
    reports.Open(player);
    service->Tell("metadata", "playfab_id", {{"playfab_id", userId}});
    service->Tell("metadata", AnalyticItem::GameMode, {{AnalyticItem::GameMode, gameMode}});
    card->Start();
}

void BugSnagAnalytic::Login(const std::string& newUserId, bool, const EventParameters& parameters)
{
    userId = newUserId;
    SetUserId();
    Log("login", parameters);
}

// ---- Breadcrumbs

void BugSnagAnalytic::Log(const std::string& name, const EventParameters& parameters)
{
    // A copy, because nulls are replaced in it and the caller's parameters must stay as they are.
    auto values = parameters;
    for(auto& value : values) if(value.value().is_null()) value.value() = "";
    reports.Tell({"breadcrumb", std::string(Utf16Start(name, LongestName)), std::move(values)});
}

void BugSnagAnalytic::SendError(const std::string& name, const std::exception_ptr& failure)
{
    // Without a failure the message is empty; the stacktrace is sent empty in either case.
    reports.Tell({"error", std::string(Utf16Start(name, LongestName)), {{"message", failure ? Describe(failure) : ""}, {"stacktrace", ""}}});
}

void BugSnagAnalytic::LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
    const std::string& revenueCurrency, const std::string&)
{
    // The mediation goes out by its name, so no table of codes is needed as in AppsflyerAnalytic.
    Log("ad_revenue", {{"monetization_network", monetizationNetwork}, {"mediation_network", EnumName(mediationNetwork)},
        {"event_revenue", eventRevenue}, {"revenue_currency", revenueCurrency}});
}

void BugSnagAnalytic::LevelUp(int level, const CurrencyAmounts& balance)
{
    auto values = Of(balance);
    // Set after the balance, so the level wins over a currency of the same key.
    values["level"] = level;
    Log("level_up", values);
}

void BugSnagAnalytic::VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
    const std::string& currency)
{
    Log("virtual_currency_payment", {{"purchase_id", purchaseId}, {"purchase_type", product}, {"purchase_amount", amountOfProducts},
        {"purchase_price", price}, {"purchase_currency", currency}});
}

void BugSnagAnalytic::ItemAcquired(const Acquisition& item)
{
    // The day and the levels were filled in by Analytic::ItemAcquired.
    EventParameters values{{"value", item.amount}, {"virtual_currency_name", item.item}, {"transaction_context", item.context},
        {"balance", item.balance}, {"realMoney", item.realMoney}, {"day", item.day}, {"level", item.level}, {"level_vip", item.levelVIP}};
    if(!item.type.empty()) values["type"] = item.type;
    Log("earn_virtual_currency", values);
}

void BugSnagAnalytic::StartBingoRound(int gameSpeed, const std::string& bingoGame)
{
    // The speed travels under "source" and the game under "difficulty"; whoever reads the
    // breadcrumbs has to know this.
    Log("start_progression_event", {{"source", gameSpeed}, {"difficulty", bingoGame}});
}

void BugSnagAnalytic::EndBingoRound(const std::string& bingoGame, int durationSeconds, bool successfulCompletion, const CurrencyAmounts& spent,
    const CurrencyAmounts& roundRewards)
{
    EventParameters values{{"bingo_game", bingoGame}, {"duration_seconds", durationSeconds}, {"successful_completion", successfulCompletion}};
    // The prefixes keep both sums apart: without them, a currency that was both spent and earned
    // would use one key, and the earned amount would overwrite the spent one. The pairs hold
    // pointers, so the amounts aren't copied.
    for(auto& [amounts, prefix] : {std::pair(&spent, "spent_"), std::pair(&roundRewards, "earned_")})
        for(auto& entry : Of(*amounts, prefix)) values[entry.key()] = entry.value();
    Log("finish_progression_event", values);
}

}
