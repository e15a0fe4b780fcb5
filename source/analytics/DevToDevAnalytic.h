#pragma once
#include "analytics/NamedEvents.h"
#include "analytics/StoredReports.h"
#include "services/GameAnalytics.h"

namespace bingo {

class PlayerCard;

// Tells the second analytics service of the game's economy: what is earned and paid, levels, rounds, lessons. Push messages
// come through the same service, so they have to wait until it has started.
class DevToDevAnalytic : public NamedEvents {
public:
    explicit DevToDevAnalytic(Held<GameAnalytics> service);
    inline static Event<> Initialized;
    static bool IsInitialized() { return isInitialized; }

    void Start(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager> newAnrManager, ApplicationMode newMode,
        Ref<FriendsList> newFriends) override;
    void Login(const std::string& newUserId, bool playFabIdChanged, const EventParameters& parameters) override;
    void WithdrawConsent() override { if(isInitialized) service->Tell("tracking", "off"); }
    void FlushEvents() override { if(isInitialized && reports.IsOpen()) service->Tell("flush", ""); }
    void SendError(const std::string& name, const std::exception_ptr& failure) override;
    void FacebookConnect() override { reports.Tell({"social network", "connect", {}}); }

    void Purchase(double price, const std::string& itemId, const std::string& itemType, const std::string& transactionId,
        const std::string& currency, int numItems) override;
    void Subscription(double price, const std::string& itemId, const std::string& itemType, const std::string& currency, const std::string& product,
        const std::string& order) override;
    void LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue, const std::string& revenueCurrency,
        const std::string& placement) override;

    void SetStoreController(Ref<Store> newStore) override;
    Task<bool> RestoreSubscriptionHistoryIfNeededAsync() override;
    void LevelUp(int level, const CurrencyAmounts& balance) override { reports.Tell({"level up", std::to_string(level), Of(balance)}); }
    void CurrentBalance(const CurrencyAmounts& balance) override { reports.Tell({"balance", "", Of(balance)}); }
    void TutorialStart() override { TutorialStep(-1); }
    void TutorialStep(int stepIndex) override { reports.Tell({"tutorial", std::to_string(stepIndex), {}}); }
    void TutorialComplete() override { TutorialStep(-2); }
    void TutorialSkip() override { TutorialStep(0); }
    void VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
        const std::string& currency) override;
    void ItemAcquired(const Acquisition& acquisition) override;
    void StartBingoRound(int gameSpeed, const std::string& bingoGame) override;
    void EndBingoRound(const std::string& bingoGame, int durationSeconds, bool successfulCompletion, const CurrencyAmounts& spent,
        const CurrencyAmounts& roundRewards) override;

private:
    void Log(const std::string& name, const EventParameters& parameters) override;
    void Initialize();
    Task<> SetUserId(bool hasChanged);
    void SetProperty(const std::string& name, const boost::json::value& value);
    void TellAdStatus();
    void TellRandomNumber();

    inline static bool isInitialized = false;

    Held<GameAnalytics> service;
    StoredReports reports;
    Ref<Player> player;
    Ref<AnrManager> anrManager;
    Held<PlayerCard> card;
    Ref<Store> store;
    std::string userId, gameMode, previousGame;
    std::string pendingSubscription; // an order that came before the service had started
};

}
