#pragma once
#include "application/Managers.h"
#include "content/DownloadManager.h"
#include "core/Application.h"
#include "core/PrivacyData.h"
#include "core/TagConfigProvider.h"

namespace bingo {

class AnrManager;
class BingoConfig;
class CloudMessagingManager;
class DaubersBundleKeeper;
class FacebookInvitesHandler;
class FlagsBundleKeeper;
class FriendsList;
class GameFlow;
class GiftsList;
class Player;
class PreloadBundlesProvider;
class WelcomeBackRewardManager;

// Initialises all managers in the order of their dependencies, and tells them about events of the whole application. The start
// screen calls Initialize before the player's consent, and StartGame after it.
class ApplicationManager : public Application, public IFirstLaunchDayTimeProvider {
public:
    static Ref<ApplicationManager> Instance() { return As<ApplicationManager>(Application::Instance()); }

    // ---- The start. Each is called once, and throws if the game can't start.
    void Initialize(); // the configuration, the popups, the player
    Task<> StartGame(ApplicationModes mode, PrivacyData privacyData); // all other managers, and the lobby

    // ---- While the game runs
    void UpdateConsent(const PrivacyData& newPrivacyData);
    bool IsAppOpenedByNotificationOrLink(std::int64_t maxTime, std::int64_t now) const; // seconds
    void BlockResourcesQueue();

    std::int64_t GetLaunchDayTime() const override;

protected:
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;
    void OnCanPauseGame(bool value) override;

private:
    // ---- The steps of the start
    static void CheckDataFolder();
    void CreateConfig();
    Task<> InitializeGame();
    void InitializeFriends();
    void InitializePaymentSystem();
    void InitializeAnalytic();

    // ---- While the game runs
    void OnConfigurationChanged();
    void OnLevelLoaded();
    void OnRemoteValuesActivated();
    void UpdateTags();
    bool CanUpdatePlayerBalance() const;
    Task<> AskForRestart();
    void StartCompanion();
    void OnAssetBundleLoadingFailed(DownloadManager::ErrorType error);
    void OnLowMemory();
    void OnNotSaved();
    Routine BlockAd();
    void UnblockResourcesQueue();

    PrivacyData lastPrivacyData;
    Managers managers;
    Ref<Player> player;
    Held<BingoConfig> config;
    Held<GameFlow> gameFlow;
    Held<ResourcesQueue> resourcesQueue;
    Held<PreloadBundlesProvider> preloadBundles;
    Held<DaubersBundleKeeper> daubersBundleKeeper;
    Held<FlagsBundleKeeper> flagsBundleKeeper;
    Held<FriendsList> friendsList;
    Held<FacebookInvitesHandler> invitesHandler;
    Held<GiftsList> giftsList;
    Held<AnrManager> anrManager;
    Held<CloudMessagingManager> cloudMessaging;
    Held<WelcomeBackRewardManager> welcomeBackRewardManager;

    bool initialized = false, gameStarted = false, hasNewConfiguration = false;
    RoutineHandle adBlock;

    BOOST_DESCRIBE_CLASS(ApplicationManager, (Component), (), (), ())
};

}
