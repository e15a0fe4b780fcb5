#pragma once
#include "backend/LoginTimeout.h"
#include "backend/PlayFabLoginData.h"
#include "engine/Task.h"
#include "services/GameServer.h"

namespace bingo {

using namespace engine;

class Player;

// How a sign-in begins.
struct SignInWish {
    enum class Road { Any, Guest, Facebook, AppleId };
    Road Way = Road::Any;
    bool IsOnline = true;         // false: the session has lost the server and is coming back by itself
    bool FromDialog = false;      // the player has chosen this way
    bool ForceLoginPopup = false; // the player is to choose one now
};

// Signs the player in: as a guest, whom the server knows by his device, or with an account of a social network or of the
// platform, which works on every device. A new account of that kind is linked to what he has on this device.
class SignIn : public Object {
public:
    SignIn(Held<GameServer> server, Ref<Player> player, LoginTimeout& timeout, CancelToken token)
        : server(server), player(player), timeout(timeout), token(token) {}

    Task<PlayFabLoginData> Run(SignInWish wish); // a failure is reported before it is thrown

    static bool IsFirstTimeLogin(); // nobody has signed in on this installation yet

private:
    using Identity = GameServer::Identity;
    using Result = GameServer::LoginResult;
    using Answer = std::optional<PlayFabLoginData>; // none: the player takes another way

    Task<SignInWish> Choose(SignInWish wish);
    Task<SignInWish> AskPlayer(bool isOnline);
    Task<Answer> RunAsGuest(SignInWish wish);
    Task<Answer> RunWithFacebook(SignInWish wish);
    Task<Answer> RunWithAppleId(SignInWish wish);

    Task<Result> Login(Identity kind, std::string identity, bool createAccount) { return InTime(server->Login(kind, identity, createAccount)); }
    Task<Result> LoginWithDevice();
    Task<Result> LoginOrJoin(Identity kind, std::string identity, SignInWish wish);
    PlayFabLoginData DataOf(const Result& result, const SignInWish& wish) const;
    template<class T> Task<T> InTime(Task<T> answer) const;

    Held<GameServer> server;
    Ref<Player> player;
    LoginTimeout& timeout;
    CancelToken token;
    std::string state; // for the log
};

}
