/*
 * Checks at each inactivity event whether the player was away longer than the configured time, and
 * if so stores a flag that the gift is due. While the flag exists, one coroutine at a time waits
 * for analytics and a delay, clears it, then shows the message and adds the reward.
 */
#include "application/WelcomeBackRewardManager.h"
#include "analytics/DevToDevAnalytic.h"
#include "application/ApplicationManager.h"
#include "backend/PlayFabManager.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "ui/MessagePopup.h"

namespace bingo {

namespace { constexpr auto DueKey = "WelcomeBackIsDue"; }

void WelcomeBackRewardManager::Start()
{
    if(!std::exchange(started, true)) Player::Instance()->InactivityTimeChecking.Add(this, &WelcomeBackRewardManager::OnInactivityTimeChecking);
}

void WelcomeBackRewardManager::OnInactivityTimeChecking()
{
    auto& player = *Player::Instance();
    // The first check of a run compares with the former activity date, later ones with the last
    // activity date.
    auto last = std::exchange(wasChecked, true) ? player.LastActivityDateUtc() : player.FormerActivityDateUtc();
    bool wasAway = TimeManager::UnixTime() - last.ToUnixTime() > settings.MinInactivityTime;
    if(wasAway) PersistenceManager::SetBool(DueKey, true); // if the game closes before the gift, it comes later
    // The key also counts when an earlier run left it behind, so a gift can come without a new
    // absence.
    if(PersistenceManager::HasKey(DueKey) && !std::exchange(processing, true)) Welcome().Forget();
}

Task<> WelcomeBackRewardManager::Welcome()
{
    auto end = ApplicationManager::Instance()->DestroyToken();
    bool canHaveMessages = ApplicationManager::Instance()->Mode().playfabMode == PlayfabMode::Enabled;
    // Notifications need it.
    if(canHaveMessages && !DevToDevAnalytic::IsInitialized()) co_await DevToDevAnalytic::Initialized.Next(end);
    co_await Delay(Seconds(double(settings.TimeOutForEvents)), end);
    // The flag goes even when a notification or link opened the game, so that absence earns no
    // gift later.
    PersistenceManager::DeleteKey(DueKey);
    if(!ApplicationManager::Instance()->IsAppOpenedByNotificationOrLink(settings.MaxNotificationTime, TimeManager::UnixTime())) {
        ShowNotificationMessageBox(settings.Message, settings.Button, settings.Title, settings.Reward, PopupMode::WaitingInQueue);
        GameLogicAdapter::AddReward(settings.Reward, "WelcomeBack", false, false, 1);
        PlayFabManager::Instance()->TrySendChanges(); // his other devices don't give it again
    }
    processing = false;
}

}
