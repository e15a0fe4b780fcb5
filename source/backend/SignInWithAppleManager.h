#pragma once
#include "core/Singleton.h"
#include "services/PlatformAccount.h"

namespace bingo {

// Signs the player in with his account of the platform, so that he finds his profile on another device.
class SignInWithAppleManager : public Singleton<SignInWithAppleManager> {
public:
    bool IsSignInWithAppleAvailable() const { return account->IsAvailable(); }
    void SetAccount(Held<PlatformAccount> value) { account = value; } // for tests

    Task<std::string> Login(); // returns the player's token; asks him only if none is stored or he has withdrawn it
    void RemoveUserIdentity();

private:
    Held<PlatformAccount> account = New<NoPlatformAccount>();

    BOOST_DESCRIBE_CLASS(SignInWithAppleManager, (Component), (), (), ())
};

}
