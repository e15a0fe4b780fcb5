/*
 * Brings the game up in two stages. Initialize prepares the managers, analytics, the configuration
 * and the player, and checks that the disk can be written. StartGame relies on that: it takes the
 * chosen modes and the consent, and builds the services that depend on them. It waits in
 * InitializeGame for the download manager before payments, the server and the companion are set
 * up. Much of the order matters, because later steps are given objects that earlier ones made.
 */
#include "application/ApplicationManager.h"
#include "analytics/Analytic.h"
#include "analytics/AnrManager.h"
#include "analytics/BugsnagBreadcrumbReporter.h"
#include "application/BingoTagConfigChecker.h"
#include "application/WelcomeBackRewardManager.h"
#include "backend/FacebookInvitesHandler.h"
#include "backend/FacebookManager.h"
#include "backend/GiftsList.h"
#include "backend/PlayFabManager.h"
#include "collections/BingoAlbumManager.h"
#include "content/ImageLoader.h"
#include "content/BundleKeepers.h"
#include "content/PreloadBundlesProvider.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/Dispatcher.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "core/UpdateUtilities.h"
#include "engine/Class.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "model/GameFlowManager.h"
#include "model/Player.h"
#include "model/PlayerTexturesCache.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "monetization/PracticeAdvert.h"
#include "monetization/PracticeTill.h"
#include "monetization/VIPManager.h"
#include "progression/DailyTasksManager.h"
#include "progression/QuestManager.h"
#include "system/CloudMessagingManager.h"
#include "system/LegalPopups.h"
#include "tutorial/TutorialController.h"
#include "ui/LoadingScreen.h"

namespace bingo {

REGISTER(ApplicationManager);

// Answers 0 until the player is loaded.
std::int64_t ApplicationManager::GetLaunchDayTime() const { return player && player->IsInitialized() ? player->GetLaunchDayTime() : 0; }

// ---- What the questions of the start gate need

void ApplicationManager::Initialize()
{
    // The flag is set before the work, so a second call does nothing even if the first one threw.
    if(std::exchange(initialized, true)) return;
    player = Player::Instance();
    managers.Initialize();

    Dispatcher::Initialize();
    Analytic::Create(this);
    Owner().Add<MainThreadStallMonitor>();
    // Comes before the configuration and the player are initialized, so that a folder that can't
    // be written stops the start before there is progress to lose.
    CheckDataFolder();
    preferences.NotSaved.Add(this, &ApplicationManager::OnNotSaved);
    CreateConfig();
    // Subscribed after CreateConfig, so a change raised by the first loading there doesn't come
    // back through OnConfigurationChanged.
    managers.ResourcesManager->Changed.Add(this, &ApplicationManager::OnConfigurationChanged);
    managers.ResourcesManager->Provider().FirebaseActivated.Add(this, &ApplicationManager::OnRemoteValuesActivated);
    managers.ScenesManager->LevelLoaded.Add(this, &ApplicationManager::OnLevelLoaded);
    player->Initialize(*config, managers.ResourcesManager->Provider().LoadedConfigData().has_value());
}

// The game doesn't start if it can't save the player's progress.
void ApplicationManager::CheckDataFolder()
{
    // 128 << 10 is 131072 bytes. A probe of this size also fails on a disk that has room for a
    // tiny file but not for a large profile.
    constexpr std::size_t LargeProfile = 128 << 10;
    auto probe = Files::DataFolder() / "probe";
    try {
        Files::WriteAtomically(probe, std::string(LargeProfile, ' '));
        Files::Delete(probe);
    }
    catch(const std::exception&) {
        throw std::runtime_error(fmt::format("Nothing can be saved in {}. Let the game write there, or make room on the disk.",
            Files::DataFolder().string()));
    }
}

void ApplicationManager::CreateConfig()
{
    config = New<BingoConfig>();
    try {
        // The resources manager comes first, since config takes its values from it. A failure of
        // either ends in the one message below.
        managers.ResourcesManager->Initialize(*this, New<BingoTagConfigChecker>(), New<LocalRemoteConfig>());
        config->Initialize(*managers.ResourcesManager);
    }
    catch(const std::exception& failure) {
        throw std::runtime_error(fmt::format("The game's files are damaged; install it again. ({})", failure.what()));
    }
    GameContext::BingoConfig = config;
    LoadingScreen::Instance()->SetConfig(config->ApplicationConfig);
}

// ---- The game

Task<> ApplicationManager::StartGame(ApplicationModes mode, PrivacyData privacyData)
{
    // A second call returns at once, even while the first still waits in InitializeGame.
    if(std::exchange(gameStarted, true)) co_return;
    // Needed before InitializeGame, which hands it to the ad providers. UpdateConsent compares
    // later answers with it.
    lastPrivacyData = privacyData;
    modes = mode;
    SetCanPauseGame(true, "");
    window.SetFrameRate(modes.main == ApplicationMode::Full ? 60 : 30);
    auto& settings = config->ApplicationConfig;
    // Created ahead of InitializeGame because the ad providers there take it, as
    // InitializeAnalytic does afterwards.
    anrManager = New<AnrManager>(Analytic::CrashReports(), managers.TimeManager, this, settings.AnrConfig, modes.main);

    // This must come before anything is saved that would count as activity.
    welcomeBackRewardManager = New<WelcomeBackRewardManager>(settings.WelcomeBackSettings);
    welcomeBackRewardManager->Start();
    if(modes.playfabMode == PlayfabMode::Disabled) player->CheckInactivityTime(); // otherwise this happens after the login

    co_await InitializeGame();
    // With notifications disabled cloudMessaging stays null, which IsAppOpenedByNotificationOrLink
    // allows for.
    if(modes.notificationsMode == NotificationsMode::Enabled) {
        cloudMessaging = New<CloudMessagingManager>();
        cloudMessaging->Start();
    }
    InitializePaymentSystem();
    FacebookManager::Init(modes.playfabMode);
    managers.PlayFabManager->Initialize(modes.playfabMode);
    // Follows the server's Initialize, because it passes on the PlayFab id.
    InitializeAnalytic();
    TutorialController::Instance()->Initialize();
    StartCompanion();
    if(modes.main == ApplicationMode::Light) world.LowMemory.Add(this, &ApplicationManager::OnLowMemory);
    if(!privacyData.HasValidPublisherConsent()) ShowConsentRequiredPopup();
}

Task<> ApplicationManager::InitializeGame()
{
    managers.TimeManager->Initialize(managers.PlayFabManager, modes.playfabMode);
    auto& settings = config->ApplicationConfig;

    auto rooms = GameFlowManager::Instance();
    gameFlow = managers.ResourcesManager->LoadGlobalGameFlow();
    GameContext::GameFlow = gameFlow;
    rooms->Initialize(gameFlow, config, managers.ResourcesManager, Configuration::Instance().bundleIdentifier, managers.PlayFabManager,
        modes.playfabMode);
    player->ReloadGames(*gameFlow);

    // Shared by the ad providers and the download manager, so it must exist before both.
    resourcesQueue = New<ResourcesQueue>();
    managers.OffersManager->Initialize(modes.offersMode, *managers.ResourcesManager);
    if(Configuration::IsServiceOn("ADVERTISING"))
        managers.OffersManager->InitializeAdProviders(New<PracticeAdvertising>(), resourcesQueue, anrManager, lastPrivacyData);
    // The one point where this method can suspend. The steps below and the rest of StartGame wait
    // for it.
    co_await managers.DownloadManager->Initialize(Configuration::Instance().localAssetBundles, settings.CacheSettings, resourcesQueue, modes.main);
    player->TexturesCache()->Initialize(New<ImageSource>(), *config);
    managers.DownloadManager->AssetBundleLoadingFailed.Add(this, &ApplicationManager::OnAssetBundleLoadingFailed);
    preloadBundles = New<PreloadBundlesProvider>(*config, gameFlow);
    managers.DownloadManager->SetPreloadBundlesProvider(preloadBundles.Get());

    TasksCounter::Instance()->Initialize();
    DailyTasksManager::Instance()->Initialize(config);
    managers.QuestManager->Initialize(gameFlow, config);
    managers.DownloadManager->UpdateBundles();
    daubersBundleKeeper = New<DaubersBundleKeeper>(&player->PersonalData(), config->DaubersConfig);
    flagsBundleKeeper = New<FlagsBundleKeeper>(config->FlagsConfig, &Atlas::Shipped());
    InitializeFriends();
    // Set at the end, so a start that fails on the way isn't marked as a running session.
    // OnApplicationQuit clears it.
    SetSessionStatus(true);
}

// The lists exist even without a server. They subscribe in this order, so each is updated after the one before it.
void ApplicationManager::InitializeFriends()
{
    auto server = managers.PlayFabManager;
    auto time = managers.TimeManager;
    friendsList = New<FriendsList>(server, time, config->SocialConfig.FriendsMinUpdateInterval);
    invitesHandler = New<FacebookInvitesHandler>(friendsList, server);
    giftsList = New<GiftsList>(friendsList, server, time);
    GameContext::FriendsList = friendsList;
    GameContext::GiftsList = giftsList;
    // GameContext already has both lists here, so with friends disabled its readers find them,
    // though they were not started.
    if(modes.friendsMode != FriendsMode::Enabled) return;
    friendsList->Start();
    invitesHandler->Start();
    giftsList->Start();
}

void ApplicationManager::InitializePaymentSystem()
{
    managers.VipManager->Initialize(config, gameFlow, modes.playfabMode);
    // With the service off, the payment manager gets an empty handle in place of a store.
    managers.PaymentManager->Initialize(Configuration::IsServiceOn("STORE") ? New<PracticeTill>() : Held<Store>(), modes.playfabMode);
}

void ApplicationManager::InitializeAnalytic()
{
    // InitializeFriends puts the friends list into GameContext, so this must not run before
    // InitializeGame.
    Analytic::StartApplication(player, managers.PlayFabManager->PlayFabId(), anrManager, modes.main, GameContext::FriendsList);
    if(PersistenceManager::GetInt("wasStart", 0)) return;
    // Marked before the event goes out, so that later starts return above and the first
    // interaction isn't reported again.
    PersistenceManager::SetInt("wasStart", 1);
    Analytic::FirstInteraction();
    Analytic::FlushEvents();
}

}
