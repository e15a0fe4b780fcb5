/*
 * Handles what happens to the application while it runs: pausing and quitting, new remote
 * configuration, changed consent, and shortage of disk space or memory. The methods work on
 * objects that Initialize and StartGame create, and some test whether these exist yet. A
 * configuration change sets a flag, which OnLevelLoaded takes up at once or after a later load.
 * From there the new values go into config and, once the game has started, through UpdateTags to
 * the managers.
 */
#include "application/ApplicationManager.h"
#include "analytics/Analytic.h"
#include "analytics/AnrManager.h"
#include "backend/FacebookManager.h"
#include "backend/PlayFabManager.h"
#include "companion/AICompanionManager.h"
#include "content/BundleKeepers.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/Dispatcher.h"
#include "engine/World.h"
#include "model/GameFlowManager.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "progression/DailyTasksManager.h"
#include "progression/QuestManager.h"
#include "progression/TasksCounter.h"
#include "system/CloudMessagingManager.h"
#include "system/DevicePopups.h"
#include "system/LegalPopups.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"

namespace bingo {

void ApplicationManager::OnApplicationQuit()
{
    // InitializeGame sets the status to true. An ordinary quit clears it, but after an ANR it is
    // kept, so that the session doesn't count as ended properly.
    if(!anrManager || !anrManager->WasAnr()) SetSessionStatus(false);
}

void ApplicationManager::OnCanPauseGame(bool value)
{
    if(managers.PlayFabManager) managers.PlayFabManager->SetCanPauseGame(value);
}

void ApplicationManager::OnApplicationPause(bool paused)
{
    // The queue is created in InitializeGame; before that there is nothing to block.
    if(!resourcesQueue) return;
    // Blocking takes effect at once, while unblocking waits the configured number of frames after
    // the return. The callback tests its Ref, because this object may be gone by then.
    if(paused) BlockResourcesQueue();
    else Dispatcher::ExecuteInUpdate([self = Ref(this)] { if(self) self->UnblockResourcesQueue(); },
        config->ApplicationConfig.BlockResourcesQueueFrames);
}

void ApplicationManager::BlockResourcesQueue() { if(resourcesQueue) resourcesQueue->SetIsBlocked(true); }
void ApplicationManager::UnblockResourcesQueue() { resourcesQueue->SetIsBlocked(false); }

// ---- Messages from outside

bool ApplicationManager::IsAppOpenedByNotificationOrLink(std::int64_t maxTime, std::int64_t now) const
{
    // A message exactly maxTime old no longer counts, and without cloud messaging the answer is
    // false.
    return cloudMessaging && now - cloudMessaging->LastCloudMessagingTime() < maxTime;
}

// Without a configured date, every player has the owl, also offline. With one, the server must tell when the player began.
void ApplicationManager::StartCompanion()
{
    using Mode = AICompanionManager::Mode;
    auto server = managers.PlayFabManager;
    auto firstDay = Configuration::Instance().aiCompanionMinimumLaunchUnixTime;
    if(firstDay && !server->IsConnected()) return server->Connected.Add(this, &ApplicationManager::StartCompanion);
    // Unsubscribes, so that a later reconnection doesn't initialize the companion again.
    server->Connected.Remove(this, &ApplicationManager::StartCompanion);
    // Without a configured date firstDay is 0, which a real launch time exceeds. With one, a
    // player who began at exactly that second isn't new enough.
    bool isNewEnough = player->GetLaunchDayTime() > firstDay;
    AICompanionManager::Instance()->Initialize(isNewEnough ? Mode::Active : Mode::Inactive, lastPrivacyData.HasValidPublisherConsent());
}

// The social network can be disabled remotely.
void ApplicationManager::OnRemoteValuesActivated()
{
    auto mode = managers.ResourcesManager->Provider().TryGetValueFromFirebase("facebook_current_mode").value_or("");
    // This searches the text instead of comparing it: "disabled" and "0" disable the network, and
    // so does "10". Without a remote value the text is empty and the network stays enabled.
    FacebookManager::SetIsDisabled(mode.find("disabled") != std::string::npos || mode.find('0') != std::string::npos);
}

// ---- A new configuration applies at once, except in a room: there it applies when the player has left.

void ApplicationManager::OnConfigurationChanged()
{
    hasNewConfiguration = true;
    // During a load the flag is enough, since LevelLoaded calls OnLevelLoaded afterwards.
    if(!managers.ScenesManager->IsLoading()) OnLevelLoaded();
}

void ApplicationManager::OnLevelLoaded()
{
    if(!hasNewConfiguration || managers.ScenesManager->IsGame()) return;
    hasNewConfiguration = false;
    config->Initialize(*managers.ResourcesManager);
    LoadingScreen::Instance()->SetConfig(config->ApplicationConfig);
    // Before StartGame there is no anrManager for UpdateTags to use, and StartGame reads the
    // settings from config itself.
    if(gameStarted) UpdateTags();
    ConfigsWasUpdated();
}

void ApplicationManager::UpdateTags()
{
    auto& settings = config->ApplicationConfig;
    anrManager->UpdateConfig(settings.AnrConfig);
    managers.OffersManager->SetTags(*managers.ResourcesManager);
    managers.DownloadManager->SetSettings(settings.CacheSettings);
    if(CanUpdatePlayerBalance()) {
        player->UpdateStartBalance(*config);
        Analytic::SendEvent("player_created_from_remote_config");
        Analytic::SendEvent("update_start_balance");
    }
    GameFlowManager::Instance()->UpdateTags();
    player->ReloadGames(*gameFlow);
    TasksCounter::Instance()->RememberBalances(); // so that balances from new rooms don't count as won
    managers.DownloadManager->UpdateBundles();
    daubersBundleKeeper->Refresh();
    flagsBundleKeeper->Refresh();
    DailyTasksManager::Instance()->SetConfig(config);
    managers.QuestManager->SetConfig(config);
}

// A player who hasn't played yet gets the initial balances of the new configuration.
bool ApplicationManager::CanUpdatePlayerBalance() const
{
    // All three must hold. A round, a known install source or a purchase means that the balances
    // may already hold something of the player's own.
    return player->Statistic().RoundsPlayed <= 0 && player->PersonalData().InstallSource.empty() && !player->Statistic().PurchaseCount;
}

// ---- Consent

void ApplicationManager::UpdateConsent(const PrivacyData& newPrivacyData)
{
    if(newPrivacyData == lastPrivacyData) return;
    // Both gaining and losing the publisher consent need a restart. lastPrivacyData stays as it
    // was, so the same new data passed again asks again.
    if(newPrivacyData.HasValidPublisherConsent() != lastPrivacyData.HasValidPublisherConsent()) return AskForRestart().Forget();
    lastPrivacyData = newPrivacyData;
    Analytic::SendEvent("consent_changed");
    managers.OffersManager->UpdateConsent(newPrivacyData);
}

Task<> ApplicationManager::AskForRestart()
{
    Analytic::SendEvent("consent_changed_critical");
    // Unless the popup closes with true, the game goes on under the earlier consent.
    if(co_await Closed(ShowConsentRestartRequiredPopup(), DestroyToken())) world.Quit();
}

// ---- What runs short

void ApplicationManager::OnAssetBundleLoadingFailed(DownloadManager::ErrorType error)
{
    switch(error) {
    case DownloadManager::ErrorType::InternetConnection: TryShowCheckInternetConnectionPopup(false); break;
    case DownloadManager::ErrorType::NotEnoughDiskSpace: ShowNotEnoughDiskSpacePopup(); break;
    case DownloadManager::ErrorType::LowDiskSpace: ShowLowDiskSpacePopup(false); break;
    }
}

// The player isn't interrupted in a round. The next failed save after it shows the popup.
void ApplicationManager::OnNotSaved()
{
    if(CanPauseGame()) ShowLowDiskSpacePopup(false);
}

void ApplicationManager::OnLowMemory()
{
    // A new warning starts the time afresh. Left running, the old routine would lift the block too
    // early: with 60 seconds and warnings at 0 and 40, it would end at 60 instead of 100.
    StopRoutine(adBlock);
    adBlock = StartRoutine(BlockAd());
}

Routine ApplicationManager::BlockAd()
{
    float seconds = config->ApplicationConfig.LowMemoryBlockAdTime;
    managers.OffersManager->BlockAd(true, "lowMemory", seconds);
    co_await Seconds(seconds);
    managers.OffersManager->BlockAd(false, "", 0);
}

}
