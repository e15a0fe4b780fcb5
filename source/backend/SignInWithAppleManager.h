#pragma once
#include "core/Singleton.h"
#include "services/PlatformAccount.h"

namespace bingo {

// Signs the player in with his account of the platform, so that he finds his profile on another device.
class SignInWithAppleManager : public Singleton<SignInWithAppleManager> {
public:
    bool IsSignInWithAppleAvailable() const { return account->IsAvailable(); }
    void SetAccount(Held<PlatformAccount> value) { account = value; } // a test's

    Task<std::string> Login(); // what proves him. He is only asked when it isn't known, or he has taken it back
    void RemoveUserIdentity();

private:
    Held<PlatformAccount> account = New<NoPlatformAccount>();

    BOOST_DESCRIBE_CLASS(SignInWithAppleManager, (Component), (), (), ())
};

}
