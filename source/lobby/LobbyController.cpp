/*
 * Runs the lobby from the player's arrival until he leaves. OnCreated connects the listeners, and
 * OnFirstFrame starts FinishInitialization in the background, which opens the offers, waits for
 * the scene and the offers, tells the news and only then starts watching for inactivity. The news
 * are a table of functions that CheckPopups works through in order. The waits there use the
 * lobby's DestroyToken, so leaving the lobby ends the chain quietly. The rest reacts to events:
 * scrolling, the back key, new configurations and the settings.
 */
#include "lobby/LobbyController.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "collections/BingoAlbumManager.h"
#include "collections/KittyGiftShop.h"
#include "content/DownloadManager.h"
#include "content/ScenesManager.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "engine/World.h"
#include "lobby/DailyBonusLoader.h"
#include "lobby/DailyBonusPopup.h"
#include "lobby/InstallReferrerApplier.h"
#include "lobby/LobbyInactivityMonitor.h"
#include "lobby/LobbyScrollController.h"
#include "lobby/WelcomeBonus.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "monetization/VIPManager.h"
#include "progression/DailyTasksManager.h"
#include "progression/QuestManager.h"
#include "system/SettingsPopup.h"
#include "system/StorePopups.h"
#include "tutorial/LobbySlotsTutorials.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialExoticNewGames.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LobbyController);

void LobbyController::OnCreated()
{
    instance = this;
    VIPManager::Instance()->SetXpMode(mode);
    // A new level may have unlocked a better room.
    GameContext::GameFlow->SetExoticRoomConfig(Player::Instance()->Experience().Level);
    PopupsManager::Instance()->BackKeyReleased.Add(this, &LobbyController::OnBackKey);
    ScenesManager::Instance()->LevelStartLoading.Add(this, &LobbyController::OnLevelStartLoading);
    ScenesManager::Instance()->LevelLoaded.Add(this, &LobbyController::OnLevelLoaded);
    Application::Instance()->ConfigsWasUpdated.Add(this, &LobbyController::OnConfigsWasUpdated);
    // MakeRoom computes the bubble's place from this one, so it is read before the scroll listener
    // is added.
    paperPlace = paper->Position();
    lobbyScroll->PortalsRecreated.Add(this, &LobbyController::OnPortalsRecreated);
    lobbyScroll->Scrolled().Add(this, &LobbyController::MakeRoom);
}

void LobbyController::OnFirstFrame()
{
    auto& from = ScenesManager::Instance()->PreviousScene();
    Analytic::SendEvent("lobby", {{"game_launch", from == Scene::Start}});
    if(from == Scene::Start || from == Scene::Lobby) AudioManager::PlayVoice("Welcome");
    DownloadManager::Instance()->StartAssetBundlesPreload();
    FinishInitialization().Forget();
}

Task<> LobbyController::FinishInitialization()
{
    try {
        // Sets wasReturnToLobbyAd before the first wait, so a login that arrives later already
        // finds it.
        EnterToOfferLocation();
        // Without a server, the player's data is loaded by then.
        co_await Delay(Until([] { return !ScenesManager::Instance()->IsLoading(); }), DestroyToken());
        co_await OffersManager::Instance()->WaitOffersAsync(DestroyToken());
        co_await CheckPopups();
        // Added after the news, so its cursor can't appear between two of them. It also comes when
        // a piece of news has cut the list short.
        Owner().Add<LobbyInactivityMonitor>()->Initialize(lobbyScroll, GameContext::BingoConfig->ApplicationConfig.UserInactivityTimeoutSeconds);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_lobby_init", "Error finishing lobby initialization:", "LOBBY"); }
}

namespace {

bool IsPlayfabConnected()
{
    // With the server switched off there is nothing to wait for, which counts as connected.
    return Application::Instance()->Mode().playfabMode == PlayfabMode::Disabled || PlayFabManager::Instance()->IsConnected();
}

}

void LobbyController::EnterToOfferLocation()
{
    auto& from = ScenesManager::Instance()->PreviousScene();
    bool isFromRoom = bool(GameContext::GameFlow->GetGameByScene(from));
    if(isFromRoom) wasReturnToLobbyAd = OffersManager::Instance()->EnterToOfferLocation(ScenarioLocation::ReturnToLobby);
    if(auto club = VIPManager::Instance(); club->IsGameSupportVIP()) {
        // With a VIP club, the launch offer waits for the club's status. After a room this
        // listener is added too, and OnPlayerKnown then decides by wasReturnToLobbyAd. If the
        // status is already known, only the game's start counts.
        if(!club->StatusWasChecked()) club->VipStatusChecked.Add(this, &LobbyController::OnPlayerKnown);
        else if(from == Scene::Start) OnPlayerKnown(); // the server has answered before the lobby was loaded
    }
    else if(isFromRoom) return;
    else if(IsPlayfabConnected()) OnPlayerKnown();
    else PlayFabManager::Instance()->Connected.Add(this, &LobbyController::OnPlayerKnown);
}

void LobbyController::OnPlayerKnown()
{
    if(!wasReturnToLobbyAd) OffersManager::Instance()->EnterToOfferLocation(ScenarioLocation::AppLaunchPlayfabSynced);
}

// ---- What there is to tell

namespace {

Task<bool> CheckUpdate(CancelToken token)
{
    co_await UpdatePopupController::ShowIfRequired(token);
    co_return false;
}

// The very first gift doesn't wait for the server. Later ones need its date, if there is a server.
Task<bool> CheckDailyBonus(CancelToken token)
{
    auto& player = *Player::Instance();
    // Either the finished tutorial or the completed onboarding is enough to make him a returning
    // player.
    bool isNew = !player.Statistic().TutorialCompleted && !player.DailyBonus().OnBoardingCompleted;
    bool isDue = !TutorialController::IsTeaching() && DailyBonusLoader::IsHere() && player.DailyBonus().IsReady();
    // A returning player without a connection is passed over, and the next news follows.
    if(isDue && (isNew || IsPlayfabConnected()))
        co_await DailyBonusLoader::LoadAsync(isNew ? DailyBonusLoader::Mode::Tutorial : DailyBonusLoader::Mode::Auto, token);
    co_return false;
}

// Daily tasks begin after the tutorial.
Task<bool> StartDailyTasksAfterTutorial(CancelToken)
{
    if(Player::Instance()->Statistic().TutorialCompleted || !TutorialController::MeetsNewcomers) DailyTasksManager::Instance()->EnsureTasksStarted();
    return Done(false);
}

Task<bool> CheckTutorial(CancelToken token) { return TutorialController::Instance()->ProcessAsync(token); }

Task<bool> CheckQuestPromo(CancelToken token)
{
    auto quests = QuestManager::Instance();
    bool isNew = quests && quests->CanShowPromo();
    // ShowPromo isn't awaited; the true result ends the round of news instead.
    if(isNew) quests->ShowPromo(token);
    return Done(isNew);
}

Task<bool> CheckAlbumPromo(CancelToken token) { return Under(token, BingoAlbumManager::Instance()->TryShowAlbumPromoIfNoConsent()); }

struct PieceOfNews { Task<bool> (*Process)(CancelToken); const char *complaint, *error; };
constexpr PieceOfNews RequiredUpdate{&CheckUpdate, "Error checking required application update:", "error_app_update_check"};

// The order here is the order of telling. The daily tasks stand here twice: the first entry serves
// players who finished the tutorial earlier, the second those who finish it in this round. The
// daily bonus comes before the tutorial, as CheckDailyBonus holds it back while the tutorial
// teaches.
constexpr PieceOfNews News[]{
    {&KittyGiftShopController::ResumeAsync, "Error returning to the gift shop:", "error_kitty_gift_shop"},
    {&InstallReferrerApplier::ProcessAsync, "Error checking referrer params:", "error_referrer_params"},
    RequiredUpdate,
    {&UpdateBonus::ProcessAsync, "Error checking app was updated:", "error_app_updated_check"},
    {&StartDailyTasksAfterTutorial, "Error starting daily tasks:", "error_daily_tasks_check"},
    {&CheckDailyBonus, "Error checking daily bonus:", "error_daily_bonus_check"},
    {&CheckTutorial, "Error checking tutorial:", "error_tutorial_check"},
    {&StartDailyTasksAfterTutorial, "Error starting daily tasks:", "error_daily_tasks_check"},
    {&WelcomeBonusHintsProcessor::ProcessAsync, "Error checking welcome bonus hints:", "error_welcome_hints"},
    {&TutorialExoticNewGames::ProcessAsync, "Error checking exotic tutorial:", "error_exotic_tutorial"},
    {&RateUsPopupController::ShowIfDue, "Error checking rate popups:", "error_rate_popups"},
    {&CheckQuestPromo, "Error checking quest promo:", "error_quest_promo"},
    {&CheckAlbumPromo, "Error checking album promo:", "error_lobby_album_promo"},
    {&LobbySlotsUpgradeTutorial::ProcessAsync, "Error showing where the machines stand:", "error_lobby_init"},
    {&LobbyBingoSlotsTutorial::ProcessAsync, "Error showing that there will be machines:", "error_lobby_init"},
};

// True: the player is taken to another scene. A failure is reported, and the other news follow.
Task<bool> Tell(PieceOfNews news, CancelToken token)
{
    try { co_return co_await news.Process(token); }
    catch(const Cancelled&) { token.ThrowIfCancelled(); }
    catch(...) { Analytic::ReportError(news.error, news.complaint, "LOBBY"); }
    co_return false;
}

}

Task<> LobbyController::CheckPopups()
{
    for(auto& news : News) {
        // An offer or the previous news may still have a popup open, so each piece waits until the
        // screen is free.
        co_await PopupsManager::Instance()->AllClosed(DestroyToken());
        if(co_await Tell(news, DestroyToken())) co_return;
    }
}

// New configurations can demand an update while the player is in the lobby. This check waits
// neither for open popups nor for its turn in the list.
void LobbyController::OnConfigsWasUpdated() { Tell(RequiredUpdate, DestroyToken()).Forget(); }
void LobbyController::OnLevelStartLoading() { AudioManager::StopAllPlaylist(); }
// Also when another scene couldn't be loaded.
void LobbyController::OnLevelLoaded() { AudioManager::ChangePlaylist("LobbyMusic"); }

Ref<Portal> LobbyController::FirstPortal() const { return lobbyScroll->FirstPortal(); }
void LobbyController::ScrollToFirstPortal() { lobbyScroll->ScrollToFirstPortal(); }

void LobbyController::MakeRoom()
{
    constexpr float Way = 220; // units of scrolling over which the owl gets smaller, so that it hides no booth
    constexpr float Small = 0.625f, Readable = 1.5f; // Readable: its speech bubble grows, because the owl shrinks
    const Vector3 Down{-532, -496};
    float part = std::clamp(lobbyScroll->ScrolledBy() / Way, 0.f, 1.f);
    // Eases both ends, so the owl neither starts nor stops with a jerk. Scrolled by 55, part is
    // 0.25 and becomes 0.156, which gives a scale of 0.94; at 110 it stays 0.5, with a scale of
    // 0.81.
    part = part * part * (3 - 2 * part);
    companion->SetScale(1 + (Small - 1) * part);
    // The large owl stands at its parent's origin, so no resting place is added here, unlike for
    // the bubble.
    companion->SetPosition(Down * part);
    float words = 1 + (Readable - 1) * part;
    paper->SetScale(words);
    // The distance grows with the bubble's scale, so it stays in proportion; paperAside comes on
    // top, in full once part is 1.
    paper->SetPosition(paperPlace * words + paperAside * part);
}

Task<> LobbyController::AskToQuit()
{
    auto words = Localisation::GetString(Localisation::ConfirmLobbyExit_Description) + "\n" + NextGiftInWords();
    auto answer = co_await ConfirmGameExitPopupController::Ask(words, DestroyToken());
    if(answer == ConfirmGameExitPopupController::Result::Quit) Application::Instance()->QuitWithDelay();
}

void LobbyController::OnSettingsClick()
{
    auto settings = ShowSettingsPopup(mode == XPMode::VIP ? "To the lobby" : "");
    if(settings) settings->WayOutChosen.Add(this, &LobbyController::OnWayOutChosen);
}

// Reached from the VIP lobby, whose settings offer this way out by name.
void LobbyController::OnWayOutChosen() { ScenesManager::Instance()->LoadLobby(); }

}
