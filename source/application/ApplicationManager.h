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

// Makes the game out of its managers: it readies one after the other, in an order in which each finds what it needs,
// and tells them of what happens to the application as a whole. The start gate calls it, before and after its questions.
class ApplicationManager : public Application, public IFirstLaunchDayTimeProvider {
public:
    static Ref<ApplicationManager> Instance() { return As<ApplicationManager>(Application::Instance()); }

    // ---- The start, once each. A failure ends it.
    void Initialize(); // the configuration, the popups, the player
    Task<> StartGame(ApplicationModes mode, PrivacyData privacyData); // all the rest, and the lobby

    // ---- What changes on the way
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
