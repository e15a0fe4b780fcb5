#pragma once
#include "core/Singleton.h"

namespace bingo {

// Signs the player in with his account of the platform, so that he finds his profile on another device. This platform
// has none to offer.
class SignInWithAppleManager : public Singleton<SignInWithAppleManager> {
public:
    bool IsSupported() const { return false; }

    BOOST_DESCRIBE_CLASS(SignInWithAppleManager, (Component), (), (), ())
};

}
