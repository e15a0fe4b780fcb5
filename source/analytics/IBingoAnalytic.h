#pragma once
#include "engine/Task.h"

namespace engine { class Store; }

namespace bingo {

class AnrManager;
class FriendsList;
class Player;
enum class ApplicationMode;

// What an event carries: texts, numbers and switches.
using EventParameters = boost::json::object;

// Amounts by the names of the currencies.
using CurrencyAmounts = std::map<std::string, std::int64_t>;

// The network that arranged an advertisement.
enum class Mediation { None, AdMob, Chartboost, AppLovinMax };
BOOST_DESCRIBE_ENUM(Mediation, None, AdMob, Chartboost, AppLovinMax)

// A service that wants to hear what happens in the game. It overrides what it wants to know.
class IBingoAnalytic {
public:
    virtual ~IBingoAnalytic() = default;

    virtual void Start(engine::Ref<Player> /*player*/, const std::string& /*playfabId*/, engine::Ref<AnrManager> /*anrManager*/,
        ApplicationMode /*mode*/, engine::Ref<FriendsList> /*friendsList*/) {}
    virtual void Login(const std::string& /*userId*/, bool /*playFabIdChanged*/, const EventParameters& /*parameters*/) {}
    virtual void WithdrawConsent() {}
    virtual void FlushEvents() {}

    virtual void SendEvent(const std::string& /*name*/, const EventParameters& /*parameters*/) {}
    virtual void SendUniqueEvent(const std::string& /*id*/) {}
    virtual void SendError(const std::string& /*name*/, const std::exception_ptr& /*failure*/) {}

    virtual void FirstInteraction() {}
    virtual void FacebookConnect() {}
    virtual void LevelStart(const std::string& /*levelName*/, const std::string& /*type*/, std::int64_t /*balanceCoins*/) {}
    virtual void LevelQuit(const std::string& /*levelName*/, const std::string& /*type*/, std::int64_t /*balanceCoins*/) {}

    virtual void InitiatedCheckout(const std::string& /*itemId*/, const std::string& /*itemType*/, int /*numItems*/,
        const std::string& /*currency*/, float /*price*/) {}
    virtual void Purchase(double /*price*/, const std::string& /*itemId*/, const std::string& /*itemType*/,
        const std::string& /*transactionId*/, const std::string& /*currency*/, int /*numItems*/) {}
    virtual void Subscription(double /*price*/, const std::string& /*itemId*/, const std::string& /*itemType*/,
        const std::string& /*currency*/, const std::string& /*product*/, const std::string& /*order*/) {}
    virtual void PurchaseCancelled(const std::string& /*itemId*/, const std::string& /*itemType*/, int /*numItems*/,
        const std::string& /*currency*/, float /*price*/) {}

    virtual void LogAdRevenue(const std::string& /*monetizationNetwork*/, Mediation /*mediationNetwork*/, double /*eventRevenue*/,
        const std::string& /*revenueCurrency*/, const std::string& /*placement*/) {}
    virtual void AdTimeOut(bool /*rewarded*/, const std::string& /*advertisingNetwork*/) {}
};

// A service that also follows the game's own economy.
class IBingoAnalyticAdvanced {
public:
    virtual ~IBingoAnalyticAdvanced() = default;

    virtual void SetStoreController(engine::Ref<engine::Store> /*store*/) {}
    virtual engine::Task<bool> RestoreSubscriptionHistoryIfNeededAsync() { return engine::Done(false); }

    struct Acquisition {
        std::string context; // where it came from
        std::int64_t amount = 0;
        std::string item;
        std::int64_t balance = 0;
        bool realMoney = false;
        std::string type;    // of the item, when there are several
        int day = -1, level = -1, levelVIP = -1; // the player's; -1 before he is loaded
    };
    virtual void ItemAcquired(const Acquisition& /*acquisition*/) {}
    virtual void VirtualCurrencyPayment(const std::string& /*purchaseId*/, const std::string& /*product*/, int /*amountOfProducts*/,
        int /*price*/, const std::string& /*currency*/) {}
    virtual void LevelUp(int /*level*/, const CurrencyAmounts& /*balance*/) {}
    virtual void CurrentBalance(const CurrencyAmounts& /*balance*/) {}

    virtual void StartBingoRound(int /*gameSpeed*/, const std::string& /*bingoGame*/) {}
    virtual void EndBingoRound(const std::string& /*bingoGame*/, int /*durationSeconds*/, bool /*successfulCompletion*/,
        const CurrencyAmounts& /*spent*/, const CurrencyAmounts& /*roundRewards*/) {}

    virtual void TutorialStart() {}
    virtual void TutorialStep(int /*stepIndex*/) {}
    virtual void TutorialComplete() {}
    virtual void TutorialSkip() {}
};

}
