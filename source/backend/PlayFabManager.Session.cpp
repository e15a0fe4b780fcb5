/*
 * Keeps the game connected to its server in a loop: sign in, lock the account, synchronise the
 * profile, listen until the request queue ends, then wait offline and try again. One cancel source
 * covers an attempt, so a time-out or a wish for another sign-in ends it wherever it stands. The
 * account lock can be lost to another device at several stages, and the player is then asked where
 * he wants to play. Whether the game may be paused decides when the profile is replaced and when
 * uploads go out.
 */
#include "analytics/Analytic.h"
#include "backend/AccountPopups.h"
#include "backend/Device.h"
#include "backend/FacebookManager.h"
#include "backend/LocalBackend.h"
#include "backend/PlayFabManager.h"
#include "backend/PlayerSynchronisation.h"
#include "content/Cache.h"
#include "core/Application.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "content/ScenesManager.h"
#include "engine/Clocks.h"
#include "model/Player.h"
#include "monetization/VIPManager.h"
#include "ui/LoadingScreen.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

constexpr auto Source = "PLAY_FAB"; // of the loading screen
constexpr auto WasFirstSynchronisation = "WasFirstSynchronization";
constexpr double WaitAfterNetwork = 1, LongestWait = 60; // real seconds

}

void PlayFabManager::Initialize(PlayfabMode newMode)
{
    player = Player::Instance();
    config = GameContext::BingoConfig;
    mode = newMode;
    timeout.SetSeconds(config->ApplicationConfig.PlayFabInitializationTimeOut);
    if(mode == PlayfabMode::Enabled) Run().Forget();
    else StartGameIfNotStarted();
}

void PlayFabManager::Open()
{
    // The server is kept from one attempt to the next, but the cancel source is made anew, since a
    // cancelled one would end the next attempt at once.
    if(!server) server = otherServer ? otherServer : Held<GameServer>(New<LocalBackend>());
    attempt = std::make_unique<CancelSource>(DestroyToken());
}

void PlayFabManager::Update()
{
    if(timeout.Update(clocks.Game())) attempt->Cancel();
}

// ---- Online, offline, and again

Task<> PlayFabManager::Run()
{
    SignInWish wish;
    while(!isOver) {
        next.reset();
        Open();
        // A cancelled attempt goes on to the next round of the loop. Only the destruction of this
        // object passes the cancellation on and ends the loop.
        try { if(server->IsReachable()) co_await Connect(wish); }
        catch(const Cancelled&) { DestroyToken().ThrowIfCancelled(); }
        catch(const GameServer::Failure&) {} // reported where it failed
        catch(const std::exception&) { Analytic::ReportError("error_playfab_session", "The session has failed:", "PLAY_FAB"); }
        Disconnect();
        if(!next && !isOver) co_await StayOffline();
        // A wish left by SignInAgain skips the offline wait. Without one, the next attempt is made
        // with IsOnline false.
        wish = next.value_or(SignInWish{.IsOnline = false});
    }
}

void PlayFabManager::Disconnect()
{
    isConnected = false;
    listener = nullptr;
    if(requests) requests->Interrupt();
    requests = nullptr;
    login.reset();
}

// The player keeps playing. The wait gets longer with each failure in a row. Otherwise a server that signs him in and then refuses
// his profile would cover his game with the loading screen every second.
Task<> PlayFabManager::StayOffline()
{
    // A session that lasted more than 60 seconds clears the count of failures. If there was no
    // session, the difference is 0 and the count stays.
    if(clocks.Real() - onlineSince.value_or(clocks.Real()) > LongestWait) failures = 0;
    onlineSince.reset();
    LoadingScreen::Hide(Source);
    timeout.Stop();
    StartGameIfNotStarted();
    double wait = WaitAfterNetwork;
    // With a relogin time-out of 5, failures in a row wait 5, 10, 20 and 40 seconds, then 60 each
    // time. If the network was gone, the wait is one second after its return and the count doesn't
    // grow.
    if(server->IsReachable()) wait = std::min(std::ldexp(double(config->ApplicationConfig.PlayFabReloginTimeOut), failures++), LongestWait);
    else co_await Delay(Until([this] { return server->IsReachable(); }), DestroyToken());
    co_await Delay(RealSeconds(wait), DestroyToken());
}

void PlayFabManager::SignInAgain(SignInWish wish)
{
    // The wish must be stored before the cancellation, because Run looks at it as soon as the
    // attempt has ended.
    next = wish;
    attempt->Cancel();
}

Held<ServerRequests> PlayFabManager::NewQueue(const std::string& state) const
{
    return New<ServerRequests>(server, login->Token, state, attempt->Token());
}

// ---- From the sign-in on

Task<> PlayFabManager::Connect(SignInWish wish)
{
    login = co_await New<SignIn>(server, player, timeout, attempt->Token())->Run(wish);
    std::string lastToken;
    // Each turn is one claim on the account. The sign-in is kept, so after a conflict only the
    // lock and what follows it are repeated.
    for(;;) {
        ResponseDto holder;
        try {
            co_await Synchronise(co_await Lock(lastToken));
            bool isKnownElsewhere = FacebookManager::IsAvailable() && player->ConnectedToFacebook() && !FacebookManager::IsLoggedIn();
            if(isKnownElsewhere && !login->FromDialog) co_return SignInAgain({.Way = SignInWish::Road::Facebook});
            co_await Listen();
        }
        catch(const AccountHeldElsewhere& elsewhere) { holder = elsewhere.Holder; }
        isConnected = false;
        listener = nullptr;
        if(!co_await AskToPlayHere(holder)) {
            isOver = true;
            co_return Application::Instance()->QuitWithDelay();
        }
        // The holder's token goes into the next Lock, which then takes the account over from that
        // device.
        lastToken = holder.Token;
    }
}

Task<PlayFabPlayerConverter::Containers> PlayFabManager::Lock(std::string lastToken)
{
    requests = NewQueue("LockAccount");
    auto device = PlayFabDeviceUtility::ThisDevice();
    LockAccountRequestDto request;
    request.DeviceID = device.Id;
    request.Model = device.Model;
    request.Keys = {"PersonalData", "DataVersion"};
    if(!lastToken.empty()) request.LastToken = lastToken;
    // The first try takes the account only if it is free. Once the player has agreed to play here,
    // the call names the token he was asked about.
    auto answer = co_await requests->Execute<GetUserDataResponseDto>(lastToken.empty() ? "LockIfFree" : "LockAccount", request);
    co_return TextsOf(answer.Data.value_or(StoredUserData()));
}

Task<bool> PlayFabManager::AskToPlayHere(ResponseDto holder)
{
    LoginTimeout::Pause pause(timeout);
    for(;;) {
        auto popup = co_await Closed(ShowConnectionConflictPopup(holder.Model, holder.Platform), attempt->Token());
        // A popup closed without an answer is shown again. If there is no popup at all, this
        // device goes on as if he had said yes.
        if(!popup || popup->IsAnswered()) co_return !popup || popup->IsNeedToUseLocalSession();
    }
}

// During a round the profile isn't changed, unless another player has signed in.
Task<> PlayFabManager::Synchronise(PlayFabPlayerConverter::Containers small)
{
    auto stored = PlayerSynchronisation::StoredPlayFabId();
    login->PlayFabIdChanged = !stored.empty() && stored != login->PlayFabId;
    // The loading screen is hidden during the wait so that the round can be finished. After a
    // change of player the round isn't waited for.
    if(!canPauseGame && !login->PlayFabIdChanged) {
        LoadingScreen::Hide(Source);
        while(!canPauseGame) co_await canPauseGameChanged.Next(attempt->Token());
    }
    LoadingScreen::Show(Source);
    requests = NewQueue("Synchronize");
    co_await New<PlayerSynchronisation>(requests, player, converter, *login, timeout, attempt->Token())->Run(small);
}

Task<> PlayFabManager::Listen()
{
    LoadingScreen::Hide(Source);
    timeout.Stop();
    onlineSince = clocks.Real();
    // The reload isn't awaited, so the session is set up while the scenes are still loading.
    if(login->PlayFabIdChanged || login->PlayerWasLoadedFromServer) ReloadGame().Forget();
    else StartGameIfNotStarted();

    requests = NewQueue("PlayerListener");
    requests->SetPauseBetweenUploads(config->ApplicationConfig.MinimumTimeBetweenUserUpdates);
    // The new queue and listener are told the present state, since SetCanPauseGame passes on later
    // changes only.
    requests->AllowUploads(canPauseGame);
    listener = New<PlayerListener>(requests, player, converter, *login);
    listener->Start(canPauseGame);
    if(auto name = GetDisplayName(player->PersonalData().CurrentName); name != login->DisplayName) SetDisplayName(name);
    if(lastUsers.empty()) UpdateUsers(MostUsers);

    isConnected = true;
    CheckFirstSynchronisation();
    Analytic::Login(login->PlayFabId, login->PlayFabIdChanged, {{"free_space", Cache::GetFreeSpace()}});
    Connected.RaiseGuarded([](const std::exception_ptr& failure) { // a listener's failure doesn't end the session
        Analytic::ReportError("error_playfab_connected", "Who waited for the server has failed:", "PLAY_FAB", failure);
    });
    // The session lasts as long as the queue. What ends it, such as a lost lock, is handled in
    // Connect or Run.
    co_await requests->Ended();
}

// ---- When the player may be disturbed

void PlayFabManager::SetCanPauseGame(bool value)
{
    canPauseGame = value;
    // A listener exists only together with its queue, so this test covers both.
    if(listener) {
        requests->AllowUploads(value);
        listener->SetCanPauseGame(value);
    }
    if(!value) return;
    // Wakes a Synchronise that waits for the end of the round. The value is already set, so its
    // loop ends.
    canPauseGameChanged();
    CheckFirstSynchronisation();
}

void PlayFabManager::CheckFirstSynchronisation()
{
    // Called both at the start of a session and when a round ends, as either may come last. The
    // mark is saved only after the changes were accepted for sending, otherwise a later call tries
    // again.
    if(!canPauseGame || PersistenceManager::GetBool(WasFirstSynchronisation, false) || !TrySendChanges()) return;
    PersistenceManager::SetBool(WasFirstSynchronisation, true);
    PersistenceManager::Save();
}

// ---- The way into the game

static void LoadDefaultScene(bool forceReload)
{
    auto club = VIPManager::Instance();
    club->CalculateMode();
    ScenesManager::Instance()->LoadLobby(Player::Instance()->ExperienceMode() == XPMode::VIP ? Scene::LobbyVIP : Scene::Lobby, forceReload);
}

void PlayFabManager::StartGameIfNotStarted()
{
    // Only the start scene is left this way, so repeated calls from offline waits and new sessions
    // don't pull the player out of a game.
    if(ScenesManager::Instance()->IsStartScene()) LoadDefaultScene(false);
}

// Everything on the screen shows the former profile, so the lobby is loaded again.
Task<> PlayFabManager::ReloadGame()
{
    auto scenes = ScenesManager::Instance();
    // A scene change under way has to finish first, and only then are the popups closed and the
    // lobby forced to load again.
    co_await Until([=] { return !scenes || !scenes->IsLoading(); });
    if(!scenes) co_return;
    PopupsManager::Instance()->HideAllPopups(false);
    LoadDefaultScene(true);
}

}
