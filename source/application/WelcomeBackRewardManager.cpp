#include "application/WelcomeBackRewardManager.h"
#include "analytics/FirebaseAnalytic.h"
#include "application/ApplicationManager.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "ui/PopupsManager.h"

namespace bingo {

WelcomeBackRewardManager::WelcomeBackRewardManager(Ref<Player> player, Ref<ApplicationManager> applicationManager, Ref<PopupsManager> popupsManager,
    Ref<Component> contextBehaviour, WelcomeBackSettings settings)
    : player(player), applicationManager(applicationManager), popupsManager(popupsManager), contextBehaviour(contextBehaviour),
      settings(std::move(settings)) {}

void WelcomeBackRewardManager::Start()
{
    if(!std::exchange(started, true)) player->InactivityTimeChecking.Add(this, &WelcomeBackRewardManager::OnInactivityTimeChecking);
}

void WelcomeBackRewardManager::OnInactivityTimeChecking()
{
    bool wasAway = TimeManager::UnixTime() - player->LastActivityDateUtc().ToUnixTime() > settings.MinInactivityTime;
    if(wasAway && !std::exchange(processing, true)) Welcome().Forget();
}

Task<> WelcomeBackRewardManager::Welcome()
{
    auto end = contextBehaviour->DestroyToken();
    if(!DevToDevAnalytic::IsInitialized()) co_await DevToDevAnalytic::Initialized.Next(end); // messages come with it
    co_await Delay(Seconds(double(settings.TimeOutForEvents)), end);
    if(!applicationManager->IsAppOpenedByNotificationOrLink(settings.MaxNotificationTime, TimeManager::UnixTime())) {
        popupsManager->ShowNotificationMessageBox(settings.Message, settings.Button, settings.Title, settings.Reward, PopupMode::WaitingInQueue);
        GameLogicAdapter::AddReward(settings.Reward, "WelcomeBack", false, false, 1);
    }
    processing = false;
}

}
