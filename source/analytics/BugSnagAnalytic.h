#pragma once
#include "analytics/NamedEvents.h"
#include "analytics/StoredReports.h"
#include "services/CrashReports.h"

namespace bingo {

class PlayerCard;

// Tells the crash reports what happens: each event is a breadcrumb that may explain a later crash, and each failure that
// the game survives is a report of its own.
class BugSnagAnalytic : public NamedEvents {
public:
    explicit BugSnagAnalytic(Held<CrashReports> service);
    Event<const CrashReport&> ErrorRegistered; // before a report leaves the device

    void Start(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager>, ApplicationMode newMode, Ref<FriendsList> friendsList) override;
    void Login(const std::string& newUserId, bool playFabIdChanged, const EventParameters& parameters) override;
    void SetHasFocus(bool value) { service->SetHasFocus(value); }
    void LeaveBreadcrumb(const std::string& name, const EventParameters& parameters) { Log(name, parameters); }
    void SendError(const std::string& name, const std::exception_ptr& failure) override;
    void FacebookConnect() override { Log("facebook_connect", {}); }
    void LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue, const std::string& revenueCurrency,
        const std::string& placement) override;

    void SetStoreController(Ref<Store>) override { Log("SetStoreController", {}); }
    void LevelUp(int level, const CurrencyAmounts& balance) override;
    void CurrentBalance(const CurrencyAmounts& balance) override { Log("current_balance", Of(balance)); }
    void TutorialStart() override { Log("tutorial_begin", {}); }
    void TutorialStep(int stepIndex) override { Log(fmt::format("tutorial_step_{}", stepIndex), {}); }
    void TutorialComplete() override { Log("tutorial_complete", {}); }
    void TutorialSkip() override { Log("tutorial_skip", {}); }
    void VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
        const std::string& currency) override;
    void ItemAcquired(const Acquisition& acquisition) override;
    void StartBingoRound(int gameSpeed, const std::string& bingoGame) override;
    void EndBingoRound(const std::string& bingoGame, int durationSeconds, bool successfulCompletion, const CurrencyAmounts& spent,
        const CurrencyAmounts& roundRewards) override;

private:
    void Log(const std::string& name, const EventParameters& parameters) override;
    void SetUserId();

    Held<CrashReports> service;
    StoredReports reports;
    Ref<Player> player;
    Held<PlayerCard> card;
    std::string userId;
    std::string gameMode;
    bool isInitialized = false;
};

}
