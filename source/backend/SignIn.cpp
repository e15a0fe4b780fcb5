/*
 * Picks a way to sign in and follows it until one yields login data. Run is a loop: Choose turns
 * an open wish into a road, and the method for that road returns the data or nothing. After
 * nothing, the loop tries Facebook if it came from the guest, and the dialog if it came from
 * Facebook or Apple. Errors that no road can settle leave the loop as exceptions. The steps keep
 * their name in state for the log, and pause the shared timeout while a popup waits for the
 * player.
 */
#include "backend/SignIn.h"
#include "analytics/Analytic.h"
#include "backend/AccountPopups.h"
#include "backend/Device.h"
#include "backend/FacebookManager.h"
#include "backend/ServerRequests.h"
#include "backend/SignInWithAppleManager.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "model/Player.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

using Error = GameServer::Error;
using Failure = GameServer::Failure;
using Road = SignInWish::Road;

namespace {

constexpr auto WasLogin = "WasLogin";
constexpr auto LoginPopup = "Login"; // its showings are limited under this name

// The error of a failed call; none after a success.
template<class T> Task<std::optional<Error>> ErrorOf(Task<T> call)
{
    // Awaits its own copy of the task. Callers await the task again afterwards, to get the value
    // or to have the same error thrown, so a Task must allow this. Exceptions other than Failure
    // pass through.
    try { co_await call; }
    catch(const Failure& failure) { co_return failure.code; }
    co_return std::nullopt;
}

void SaveLoginFlag()
{
    PersistenceManager::SetInt(WasLogin, 1);
    PersistenceManager::Save();
}

}

// The qualified name is needed: inside the class, plain InTime would find this member and not the
// free function.
template<class T> Task<T> SignIn::InTime(Task<T> answer) const { return bingo::InTime(token, answer); }

// A missing key reads as 0, so an installation counts as new until SaveLoginFlag has run.
bool SignIn::IsFirstTimeLogin() { return PersistenceManager::GetInt(WasLogin, 0) == 0; }

Task<PlayFabLoginData> SignIn::Run(SignInWish wish)
{
    try {
        for(;;) {
            if(wish.Way == Road::Any) wish = co_await Choose(wish);
            if(wish.Way == Road::Guest) {
                if(auto data = co_await RunAsGuest(wish)) co_return *data;
                // The other defaults apply again: online and not from the dialog, so LoginOrJoin
                // skips its last step, the linking of the device.
                wish = {.Way = Road::Facebook};
            }
            else {
                if(auto data = co_await (wish.Way == Road::Facebook ? RunWithFacebook(wish) : RunWithAppleId(wish))) co_return *data;
                // Way is Any again, so the next turn goes through Choose, where the force flag
                // passes over the automatic choice of Facebook.
                wish = {.ForceLoginPopup = true};
            }
        }
    }
    catch(const Failure& failure) {
        Logger::LogErrorFormat("PlayFabError from {0} code {1} message {2}", "PLAY_FAB", {state, std::int64_t(failure.code), failure.what()});
        throw;
    }
}

// ---- Which way

Task<SignInWish> SignIn::Choose(SignInWish wish)
{
    state = "PrepareToLogin";
    timeout.Start();
    auto guest = [&](bool fromDialog) { return SignInWish{.Way = Road::Guest, .IsOnline = wish.IsOnline, .FromDialog = fromDialog}; };
    if(IsFirstTimeLogin()) co_return guest(false);
    if(!FacebookManager::IsAvailable()) co_return guest(true);
    if(wish.ForceLoginPopup) co_return co_await AskPlayer(wish.IsOnline);
    // Online, a connected player goes to Facebook even without a current login there. While the
    // session is coming back, a current login is required; otherwise the next line makes him a
    // guest, and RunAsGuest decides.
    if(player->ConnectedToFacebook() && (wish.IsOnline || FacebookManager::IsLoggedIn()))
        co_return SignInWish{.Way = Road::Facebook, .IsOnline = wish.IsOnline};
    if(!wish.IsOnline || !FacebookManager::CanShowFacebookPopup(LoginPopup)) co_return guest(false);
    // Recorded before the dialog opens, so the showing counts however it ends. The forced dialog
    // above isn't counted.
    FacebookManager::RecordFacebookPopupShowing(LoginPopup);
    co_return co_await AskPlayer(wish.IsOnline);
}

Task<SignInWish> SignIn::AskPlayer(bool isOnline)
{
    LoadingScreen::Show("PLAY_FAB");
    // The time the player takes to decide is kept out of the timeout; the pause ends with this
    // scope.
    LoginTimeout::Pause pause(timeout);
    for(;;) {
        Analytic::SendUniqueEvent("show_login_dialog");
        auto popup = co_await Closed(ShowLoginPopup(), token);
        // Without a popup there is no choice to read, so he goes on as a guest instead of being
        // asked again.
        if(!popup) co_return SignInWish{.Way = Road::Guest, .IsOnline = isOnline};
        using Choice = LoginPopupController::Choice;
        static const std::map<Choice, std::pair<Road, const char*>> ways{{Choice::Guest, {Road::Guest, "login_dialog_guest"}},
            {Choice::Facebook, {Road::Facebook, "login_dialog_facebook"}}, {Choice::AppleId, {Road::AppleId, "login_dialog_apple_id"}}};
        auto way = ways.find(popup->Selected());
        if(way == ways.end()) continue; // the popup has closed without an answer
        Analytic::SendUniqueEvent(way->second.second);
        co_return SignInWish{.Way = way->second.first, .IsOnline = isOnline, .FromDialog = true};
    }
}

// ---- As a guest

Task<SignIn::Result> SignIn::LoginWithDevice() { return Login(Identity::AndroidDevice, DeviceIdentity::GetDeviceId(), true); }

// Fills what the roads have in common. The marks for Facebook and Apple, and the Facebook fields,
// are set by their own roads afterwards.
PlayFabLoginData SignIn::DataOf(const Result& result, const SignInWish& wish) const
{
    PlayFabLoginData data;
    data.Token = result.SessionTicket;
    data.PlayFabId = result.PlayFabId;
    data.EntityId = result.EntityId;
    data.EntityType = result.EntityType;
    data.DisplayName = result.DisplayName;
    data.FromDialog = wish.FromDialog;
    return data;
}

Task<SignIn::Answer> SignIn::RunAsGuest(SignInWish wish)
{
    // Must be read before SaveLoginFlag, which changes the answer.
    bool isFirst = IsFirstTimeLogin();
    state = isFirst ? "FirstTimeCheckLogin" : "Login";
    auto result = co_await LoginWithDevice();
    SaveLoginFlag();
    // Both are needed: after a reinstallation the flag may be gone while the server still knows
    // the device, and then no new player is reported.
    if(isFirst && result.NewlyCreated) {
        Analytic::SendUniqueEvent("first_open_new_playfab_user");
        Analytic::SendEvent(player->Statistic().WasCreatedFromRemoteConfig ? "player_created_from_remote_config"
            : "player_created_from_local_config");
    }
    // Example: the session comes back by itself and the player is connected to Facebook, but isn't
    // logged in there. The device login has worked, yet its data is dropped and Run goes on to
    // Facebook.
    bool belongsElsewhere = !wish.IsOnline && player->ConnectedToFacebook() && FacebookManager::IsAvailable() && !FacebookManager::IsLoggedIn();
    if(belongsElsewhere) co_return std::nullopt;
    co_return DataOf(result, wish);
}

// ---- With an account of the social network or the platform

// An unknown identity is linked to the device's own account, or gets a new account if that one has another identity already. If
// the player has chosen this way himself, the device is linked to that account, too.
Task<SignIn::Result> SignIn::LoginOrJoin(Identity kind, std::string identity, SignInWish wish)
{
    // No account is created yet, so that an unknown identity shows up as AccountNotFound. Another
    // error is thrown by the last await of login.
    auto login = Login(kind, identity, false);
    if(co_await ErrorOf(login) == Error::AccountNotFound) {
        auto device = co_await LoginWithDevice();
        auto join = InTime(server->Link(kind, identity));
        // Any error but this one is thrown by the await of join. After a success the session of
        // the device login stays in use, and the link at the end is needless.
        if(co_await ErrorOf(join) != Error::AccountAlreadyLinked) {
            co_await join;
            co_return device;
        }
        login = Login(kind, identity, true);
    }
    auto result = co_await login;
    // A failure here counts as a failure of the sign-in.
    if(wish.FromDialog) co_await InTime(server->Link(Identity::AndroidDevice, DeviceIdentity::GetDeviceId()));
    co_return result;
}

Task<SignIn::Answer> SignIn::RunWithFacebook(SignInWish wish)
{
    state = "LoginWithFacebook";
    std::string accessToken, refusal;
    // C++ allows no co_await inside a catch block, so the refusal is kept in a string and handled
    // below. Cancelled is caught first, so that it isn't taken for a refusal.
    try { accessToken = co_await Under(token, FacebookManager::LogIn()); }
    catch(const Cancelled&) { throw; }
    catch(const std::exception& failure) { refusal = failure.what(); }
    // An exception with an empty text gets past this check, but accessToken is still empty then,
    // and the check below throws.
    if(!refusal.empty()) {
        Logger::LogErrorFormat("FacebookConnect state {0} error {1}", "PLAY_FAB", {state, refusal});
        if(refusal != SocialNetwork::CanceledByUser) throw Cancelled(); // without a message
        LoginTimeout::Pause pause(timeout);
        co_await Closed(ShowFacebookConnectErrorPopup(), token);
        co_return std::nullopt;
    }
    if(accessToken.empty()) throw Failure(Error::InvalidParameters, "Facebook access token is empty");

    auto login = LoginOrJoin(Identity::Facebook, accessToken, wish);
    auto error = co_await ErrorOf(login);
    // Without the connection, later sign-ins don't pick Facebook by themselves, and RunAsGuest no
    // longer sends the player here.
    if(error == Error::InvalidFacebookToken || error == Error::FacebookError) {
        if(FacebookManager::IsLoggedIn()) FacebookManager::LogOut();
        player->SetConnectedToFacebook(false);
        co_return std::nullopt;
    }
    auto data = DataOf(co_await login, wish);
    SaveLoginFlag();
    data.LoginWithFacebook = true;
    if(FacebookManager::IsLoggedIn()) {
        // The profile is an extra: if it can't be read, the sign-in still succeeds without these
        // fields.
        try { data.FacebookFields = co_await Under(token, FacebookManager::GetFacebookUserInformation()); }
        catch(const Cancelled&) { throw; }
        catch(const std::exception& failure) { LogInfo("[PLAY_FAB] {} Failed to GetFacebookUserInformation {}", state, failure.what()); }
    }
    co_return data;
}

Task<SignIn::Answer> SignIn::RunWithAppleId(SignInWish wish)
{
    state = "LoginWithAppleId";
    auto account = SignInWithAppleManager::Instance();
    std::string refusal;
    try {
        auto result = co_await LoginOrJoin(Identity::Apple, co_await Under(token, account->Login()), wish);
        SaveLoginFlag();
        auto data = DataOf(result, wish);
        data.LoginWithAppleId = true;
        co_return data;
    }
    catch(const Cancelled&) { throw; }
    catch(const Failure& failure) { if(failure.code != Error::InvalidIdentityToken) throw; else refusal = failure.what(); }
    catch(const std::exception& failure) { refusal = failure.what(); }
    // Reached after a refused identity token or an error that isn't a Failure; other failures have
    // gone on to Run.
    Logger::LogErrorFormat("LoginWithAppleIdState state {0} error {1}", "PLAY_FAB", {state, refusal});
    // Otherwise the next Login could return the kept token that has just been refused.
    account->RemoveUserIdentity();
    LoginTimeout::Pause pause(timeout);
    co_await Closed(ShowSingInWithAppleErrorPopup(), token);
    co_return std::nullopt;
}

}
