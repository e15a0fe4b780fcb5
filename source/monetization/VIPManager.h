#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include "core/XPMode.h"
#include "engine/Routine.h"
#include "engine/Task.h"
#include "model/PurchasesStatistic.h"

namespace bingo {

class BingoConfig;
class GameFlow;
class Player;

// The club with a lobby and rooms of its own. Its members have bought or been given a time in it. When that is over, they are
// led out of its rooms. If the catalogue has no lobby for the club, there is no club, and nobody is a member.
class VIPManager : public Singleton<VIPManager> {
public:
    Event<> VipStatusChecked; // once in a run
    bool StatusWasChecked() const { return statusWasChecked; }

    void Initialize(Ref<BingoConfig> config, Ref<GameFlow> gameFlow, PlayfabMode mode);

    bool IsGameSupportVIP() const;
    bool InVIPClub() const;
    void SetXpMode(XPMode mode); // levels and popups follow it
    void CalculateMode() { SetXpMode(InVIPClub() ? XPMode::VIP : XPMode::Classic); } // a member comes into the club's lobby first

    void AddManualSubscription(DateTime expireTime); // as a gift; a longer one stays
    // The time is that of the payment. A new membership begins after one that still runs; a restored one begins at that time.
    void AddPurchasedSubscription(const std::string& productId, DateTime time, TimeSpan period, bool isNew = true);
    void SetVipStatus(bool vip, AdvancedSubscriptionState state, const std::string& productId);

protected:
    void Update() override;

private:
    void Settle();
    void SettleAgain() { if(statusWasChecked) Settle(); }
    void OnLobbyLoaded();
    bool Renew(DateTime now); // what the store still holds; false: it can't say yet
    Task<> ShowWelcomeToVipClubPopup(int powerups);
    static void HideShopPopups();
    Routine SuspendVipGame();

    Ref<Player> player;
    Ref<BingoConfig> config;
    Ref<GameFlow> gameFlow;
    bool statusWasChecked = false;
    RoutineHandle suspension;

    BOOST_DESCRIBE_CLASS(VIPManager, (Component), (), (), ())
};

}
