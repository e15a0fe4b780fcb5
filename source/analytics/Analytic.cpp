/*
 * Passes what the game reports on to a list of services. Tell binds the arguments to a method of
 * the service interface, and ForEach calls the services one after another, moves calls from other
 * threads to the main loop and catches what a service throws. One list serves the basic interface,
 * the other the advanced one with tutorials, rounds and currencies. Create fills both;
 * StartApplication then starts the services, or empties both lists if the player hasn't consented.
 * The lists, the crash reports and the player are state that the static methods share.
 */
#include "analytics/Analytic.h"
#include "analytics/AppsflyerAnalytic.h"
#include "analytics/BugSnagAnalytic.h"
#include "analytics/DevToDevAnalytic.h"
#include "analytics/FacebookAnalytic.h"
#include "analytics/FirebaseAnalytic.h"
#include "core/ApplicationModes.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "engine/Clocks.h"
#include "engine/Component.h"
#include "model/Player.h"
#include <thread>

namespace bingo {

using namespace engine;
using namespace std::chrono_literals;

namespace {

std::vector<Held<IBingoAnalytic>> analytics;
// Create puts the same objects into both lists, so a report that goes to one list reaches such a
// service once.
std::vector<Held<IBingoAnalyticAdvanced>> advancedAnalytics;
Held<BugSnagAnalytic> crashReports;
Ref<Player> player;
// Set while the program's globals are initialised, so the thread that does this counts as the main
// one.
const auto mainThread = std::this_thread::get_id();

constexpr auto JsonError = "playfab_json_error";
void Silently(const std::string&) {}
void Complain(const std::string& complaint) { Logger::LogError(complaint, "ANALYTIC"); }


// Calls every service in its turn. Calls from other threads follow on the main thread, in their order.
template<class Service, class Call> void ForEach(std::vector<Held<Service>>& services, const std::string& complaint, Call call,
    void (*report)(const std::string&) = Complain)
{
    // The captured copies keep the text and the call alive until the loop runs them. The list is
    // taken by reference, which holds because both lists live as long as the program. A posted
    // call thus meets the services that are listed when it runs, not when it was made: after
    // SetServices({}) it reaches none.
    if(std::this_thread::get_id() != mainThread) return loop.Post([=, &services] { ForEach(services, complaint, call, report); });
    // Walks over a copy, because a SetServices during a call would replace the list and break the
    // iteration.
    for(auto& service : std::vector(services)) {
        // The try stands inside the loop, so when the second service throws, the third still has
        // its turn.
        try { call(*service); }
        catch(...) { report(complaint + " " + Describe(std::current_exception())); }
    }
}

template<class Service, class... Taken, class... Given> void Tell(std::vector<Held<Service>>& services, const std::string& complaint,
    void (Service::*operation)(Taken...), const Given&... given)
{
    // The arguments are captured by value, since the call may run after the caller's strings are
    // gone. With an empty complaint a failure is caught and dropped; any other text begins a line
    // in the error log.
    ForEach(services, complaint, [=](Service& service) { (service.*operation)(given...); }, complaint.empty() ? Silently : Complain);
}

// Reports an answer of the server that couldn't be read in the last run.
void CheckPlayFabError()
{
    auto response = PersistenceManager::GetString(JsonError, "");
    if(response.empty()) return;
    // A service's failure ends in ForEach, so the key below is removed whatever became of the
    // event, and the same answer isn't reported again in the next run.
    Analytic::SendEvent(JsonError, {{"response", response}});
    PersistenceManager::DeleteKey(JsonError);
    PersistenceManager::Save();
}

}

// ---- Its life

void Analytic::Create(Ref<Component> host)
{
    auto patience = clocks.IsStepped() ? 0ms : LocalCrashReports::Patience; // a stepped clock may stand still at will
    crashReports = New<BugSnagAnalytic>(New<LocalCrashReports>(patience));
    auto devToDev = New<DevToDevAnalytic>(New<LocalGameAnalytics>());
    // With the insertion below, the order becomes AppsFlyer, Firebase, Facebook, DevToDev, crash
    // reports: begin() + 1 is the place behind the first entry.
    analytics = {New<AppsflyerAnalytic>(New<Notebook>("attribution")), New<FacebookAnalytic>(), devToDev, crashReports};
    advancedAnalytics = {devToDev, crashReports};
    // This one is made last: if it can't start, the others hear of it.
    analytics.insert(analytics.begin() + 1, New<FirebaseAnalytic>(host, New<LocalApplicationAnalytics>()));
}

Ref<BugSnagAnalytic> Analytic::CrashReports() { return crashReports; }

void Analytic::SetServices(std::vector<Held<IBingoAnalytic>> services, std::vector<Held<IBingoAnalyticAdvanced>> advanced)
{
    // crashReports isn't touched here, so breadcrumbs still reach it when both lists are empty.
    analytics = std::move(services);
    advancedAnalytics = std::move(advanced);
}

void Analytic::StartApplication(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager> anrManager, ApplicationMode mode,
    Ref<FriendsList> friendsList)
{
    player = newPlayer;
    // The second list defaults to empty, so this clears both. Returning here also leaves a stored
    // server answer under its key, for a later run with consent.
    if(mode == ApplicationMode::WithoutConsent) return SetServices({});
    Tell(analytics, "Failed to Start analytic", &IBingoAnalytic::Start, player, playfabId, anrManager, mode, friendsList);
    // Comes after Start, so that the services have had their start before this event reaches them.
    CheckPlayFabError();
}

void Analytic::Login(const std::string& playFabId, bool playFabIdChanged, const EventParameters& parameters)
{
    Tell(analytics, "", &IBingoAnalytic::Login, playFabId, playFabIdChanged, parameters);
}

void Analytic::WithdrawConsent() { Tell(analytics, "", &IBingoAnalytic::WithdrawConsent); }
void Analytic::FlushEvents() { Tell(analytics, "", &IBingoAnalytic::FlushEvents); }

// ---- What happens

void Analytic::SendEvent(const std::string& name, const EventParameters& parameters)
{
    Tell(analytics, "Failed to send event " + name, &IBingoAnalytic::SendEvent, name, parameters);
}

void Analytic::SendUniqueEvent(const std::string& name)
{
    // The event's name is itself the key of the mark, so it must not coincide with the key of
    // another stored value.
    if(PersistenceManager::GetBool(name, false)) return;
    Tell(analytics, "", &IBingoAnalytic::SendUniqueEvent, name);
    // Set whatever the services made of the event, since ForEach keeps their failures from getting
    // here.
    PersistenceManager::SetBool(name, true);
}

void Analytic::SendBugsnagEvent(const std::string& name, const EventParameters& parameters)
{
    // This way bypasses ForEach and so has to change threads itself. crashReports is null until
    // Create has run.
    if(std::this_thread::get_id() != mainThread) return loop.Post([=] { SendBugsnagEvent(name, parameters); });
    if(crashReports) crashReports->LeaveBreadcrumb(name, parameters);
}

void Analytic::SendError(const std::string& name, const std::exception_ptr& failure)
{
    // Uses ForEach directly because a failure here gets an info line, while Tell offers only an
    // error line or silence.
    ForEach(analytics, "Failed to send event " + name, [=](IBingoAnalytic& service) { service.SendError(name, failure); },
        [](const std::string& complaint) { LogInfo("{}", complaint); });
}

void Analytic::ReportError(const std::string& name, const std::string& message, const std::string& debugGroup, const std::exception_ptr& failure)
{
    // With "The count of freezes can't be read:" and a caught exception, the line is that text, a
    // space and the exception's description. Outside a catch block the default failure is null;
    // then the message stands alone, and the services get a runtime_error made from it.
    Logger::LogError(failure ? message + " " + Describe(failure) : message, debugGroup);
    SendError(name, failure ? failure : std::make_exception_ptr(std::runtime_error(message)));
}

// ---- On the way

void Analytic::FirstInteraction() { Tell(analytics, "", &IBingoAnalytic::FirstInteraction); }
void Analytic::FacebookConnect() { Tell(analytics, "", &IBingoAnalytic::FacebookConnect); }
// The tutorial goes to the advanced list, which after Create means DevToDev and the crash reports.
void Analytic::TutorialStart() { Tell(advancedAnalytics, "", &IBingoAnalyticAdvanced::TutorialStart); }
void Analytic::TutorialStep(int stepIndex) { Tell(advancedAnalytics, "", &IBingoAnalyticAdvanced::TutorialStep, stepIndex); }
void Analytic::TutorialComplete() { Tell(advancedAnalytics, "", &IBingoAnalyticAdvanced::TutorialComplete); }
void Analytic::TutorialSkip() { Tell(advancedAnalytics, "", &IBingoAnalyticAdvanced::TutorialSkip); }

void Analytic::LevelStart(const std::string& levelName, const std::string& type, std::int64_t balanceCoins)
{
    Tell(analytics, "", &IBingoAnalytic::LevelStart, levelName, type, balanceCoins);
}

void Analytic::LevelQuit(const std::string& levelName, const std::string& type, std::int64_t balanceCoins)
{
    Tell(analytics, "", &IBingoAnalytic::LevelQuit, levelName, type, balanceCoins);
}

void Analytic::LevelUp(int level, const CurrencyAmounts& balance)
{
    Tell(advancedAnalytics, "Failed to send LevelUp event", &IBingoAnalyticAdvanced::LevelUp, level, balance);
}

void Analytic::StartBingoRound(int gameSpeed, const std::string& bingoGame)
{
    Tell(advancedAnalytics, "Failed to send StartBingoRound event", &IBingoAnalyticAdvanced::StartBingoRound, gameSpeed, bingoGame);
}

void Analytic::EndBingoRound(const std::string& bingoGame, int durationSeconds, bool successfulCompletion, const CurrencyAmounts& spent,
    const CurrencyAmounts& roundRewards)
{
    Tell(advancedAnalytics, "Failed to send EndBingoRound event", &IBingoAnalyticAdvanced::EndBingoRound, bingoGame, durationSeconds,
        successfulCompletion, spent, roundRewards);
}

// ---- Things and the game's currencies

void Analytic::ItemAcquired(const std::string& context, std::int64_t amount, const std::string& item, std::int64_t balance, bool realMoney,
    const std::string& type)
{
    if(context.empty() || advancedAnalytics.empty()) return;
    // The values are matched by position, so a new order of the members in Acquisition has to be
    // followed here.
    IBingoAnalyticAdvanced::Acquisition acquisition{context, amount, item, balance, realMoney, type};
    // There is no player before StartApplication. Without an initialized one, the day and the
    // levels keep the values that Acquisition starts with. They are read here once, so that the
    // services all get the same numbers.
    if(player && player->IsInitialized()) {
        acquisition.day = player->Statistic().GetCurrentDay();
        acquisition.level = player->Experience().Level;
        acquisition.levelVIP = player->Experience().LevelVIP;
    }
    Tell(advancedAnalytics, "", &IBingoAnalyticAdvanced::ItemAcquired, acquisition);
}

void Analytic::VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
    const std::string& currency)
{
    Tell(advancedAnalytics, "Failed to send VirtualCurrencyPayment event", &IBingoAnalyticAdvanced::VirtualCurrencyPayment, purchaseId, product,
        amountOfProducts, price, currency);
}

void Analytic::CurrentBalance(const CurrencyAmounts& balance)
{
    Tell(advancedAnalytics, "Failed to send CurrentBalance event", &IBingoAnalyticAdvanced::CurrentBalance, balance);
}

// ---- Real money

void Analytic::SetStoreController(Ref<Store> store)
{
    Tell(advancedAnalytics, "Failed to Set StoreController", &IBingoAnalyticAdvanced::SetStoreController, store);
}

void Analytic::InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price)
{
    Tell(analytics, "", &IBingoAnalytic::InitiatedCheckout, itemId, itemType, numItems, currency, price);
}

void Analytic::Purchase(double price, const std::string& itemId, const std::string& itemType, const std::string& transactionId,
    const std::string& currency)
{
    // The last argument is the number of items, fixed at one. It has to be written out, since a
    // call through a pointer to a method knows no default arguments.
    Tell(analytics, "Failed to Send Purchase analytic", &IBingoAnalytic::Purchase, price, itemId, itemType, transactionId, currency, 1);
}

void Analytic::PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price)
{
    Tell(analytics, "", &IBingoAnalytic::PurchaseCancelled, itemId, itemType, numItems, currency, price);
}

void Analytic::Subscription(double price, const std::string& itemId, const std::string& itemType, const std::string& currency,
    const std::string& product, const std::string& order)
{
    Tell(analytics, "Failed to Send Subscription analytic", &IBingoAnalytic::Subscription, price, itemId, itemType, currency, product, order);
}

Task<bool> Analytic::RestoreSubscriptionHistoryIfNeededAsync()
{
    bool hasAsked = false;
    // ForEach can't wait for an answer, hence a loop of its own. It goes over a copy because the
    // list may be replaced while the coroutine is suspended.
    for(auto& service : std::vector(advancedAnalytics)) {
        // The right side of |= is evaluated even after a yes, so each service is asked. If the
        // first throws and the second answers true, the result is true.
        try { hasAsked |= co_await service->RestoreSubscriptionHistoryIfNeededAsync(); }
        catch(...) { Complain("Failed to RestoreSubscriptionHistoryIfNeeded " + Describe(std::current_exception())); }
    }
    co_return hasAsked;
}

// ---- Advertisements

void Analytic::LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
    const std::string& revenueCurrency, const std::string& placement)
{
    // AppsflyerAnalytic throws for a mediation that it has no code for. ForEach makes a log line
    // of that, and the services behind it still hear of the revenue.
    Tell(analytics, "Failed to send AdRevenue", &IBingoAnalytic::LogAdRevenue, monetizationNetwork, mediationNetwork, eventRevenue, revenueCurrency,
        placement);
}

void Analytic::AdTimeOut(bool rewarded, const std::string& advertisingNetwork)
{
    Tell(analytics, "", &IBingoAnalytic::AdTimeOut, rewarded, advertisingNetwork);
}

}
