#pragma once
#include "analytics/IBingoAnalytic.h"

namespace engine { class Component; }

namespace bingo {

class BugSnagAnalytic;

// The one door through which the game tells what happens. Each service hears it in its turn; a service that fails
// harms neither the game nor the others, and without any service nothing happens. From any thread.
class Analytic {
public:
    // ---- Its life. The host runs the services' timed routines.
    static void Create(engine::Ref<engine::Component> host);
    static void StartApplication(engine::Ref<Player> player, const std::string& playfabId, engine::Ref<AnrManager> anrManager,
        ApplicationMode mode, engine::Ref<FriendsList> friendsList); // without consent, no service stays
    // Only the crash reports get breadcrumbs. Without the player's consent they collect them and send nothing.
    static engine::Ref<BugSnagAnalytic> CrashReports();
    static void SetServices(std::vector<engine::Held<IBingoAnalytic>> services,
        std::vector<engine::Held<IBingoAnalyticAdvanced>> advanced = {});
    static void Login(const std::string& playFabId, bool playFabIdChanged, const EventParameters& parameters);
    static void WithdrawConsent();
    static void FlushEvents();

    // ---- What happens
    static void SendEvent(const std::string& name, const EventParameters& parameters = {});
    static void SendUniqueEvent(const std::string& name); // once in the life of an installation
    // A breadcrumb: a crash report lists what happened before the crash.
    static void SendBugsnagEvent(const std::string& name, const EventParameters& parameters = {});
    static void SendError(const std::string& name, const std::exception_ptr& failure);

    // Reports a failure that the game survives: the one just caught, or the one that the message describes. The log gets a
    // line, and the services a report under its name.
    static void ReportError(const std::string& name, const std::string& message, const std::string& debugGroup = "UNGROUPED",
        const std::exception_ptr& failure = std::current_exception());

    // ---- On the way
    static void FirstInteraction();
    static void FacebookConnect();
    static void TutorialStart();
    static void TutorialStep(int stepIndex);
    static void TutorialComplete();
    static void TutorialSkip();
    static void LevelStart(const std::string& levelName, const std::string& type, std::int64_t balanceCoins);
    static void LevelQuit(const std::string& levelName, const std::string& type, std::int64_t balanceCoins);
    static void LevelUp(int level, const CurrencyAmounts& balance);
    static void StartBingoRound(int gameSpeed, const std::string& bingoGame);
    static void EndBingoRound(const std::string& bingoGame, int durationSeconds, bool successfulCompletion, const CurrencyAmounts& spent,
        const CurrencyAmounts& roundRewards);

    // ---- Things and the game's currencies. An item without a context isn't reported.
    static void ItemAcquired(const std::string& context, std::int64_t amount, const std::string& item, std::int64_t balance, bool realMoney,
        const std::string& type = "");
    static void VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
        const std::string& currency);
    static void CurrentBalance(const CurrencyAmounts& balance);

    // ---- Real money
    static void SetStoreController(engine::Ref<engine::Store> store);
    static void InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price);
    static void Purchase(double price, const std::string& itemId, const std::string& itemType, const std::string& transactionId,
        const std::string& currency);
    static void PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price);
    static void Subscription(double price, const std::string& itemId, const std::string& itemType, const std::string& currency,
        const std::string& product, const std::string& order);
    static engine::Task<bool> RestoreSubscriptionHistoryIfNeededAsync(); // whether a service has asked the store for it

    // ---- Advertisements
    static void LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
        const std::string& revenueCurrency, const std::string& placement);
    static void AdTimeOut(bool rewarded, const std::string& advertisingNetwork);
};

}
