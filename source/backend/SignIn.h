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
    bool IsOnline = true;         // false: the session had lost the server, and comes back by itself
    bool FromDialog = false;      // the player has chosen this way
    bool ForceLoginPopup = false; // he is to choose one now
};

// Brings the player into his account: as a guest, who is known by his device, or with an account of a social network or
// of the platform, which finds him on every device. One that is new here is joined to what he has on this device.
class SignIn : public Object {
public:
    SignIn(Held<GameServer> server, Ref<Player> player, LoginTimeout& timeout, CancelToken token)
        : server(server), player(player), timeout(timeout), token(token) {}

    Task<PlayFabLoginData> Run(SignInWish wish); // its failure has been reported

    static bool IsFirstTimeLogin(); // nobody has signed in on this installation yet

private:
    using Identity = GameServer::Identity;
    using Result = GameServer::LoginResult;
    using Answer = std::optional<PlayFabLoginData>; // none: he takes another way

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
