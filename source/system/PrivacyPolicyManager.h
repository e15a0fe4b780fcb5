#pragma once
#include "core/Singleton.h"

namespace bingo {

// Asks for the player's consent before he plays for the first time, and again when the policy has changed. Only what he
// has agreed to is noted; any other way out of the question asks it again.
class PrivacyPolicyManager : public Singleton<PrivacyPolicyManager> {
public:
    bool IsAccepted() const;
    bool HasFileConsent(const std::string&) const { return false; } // he hasn't been asked about downloads yet

protected:
    void OnFirstFrame() override;

private:
    void OnLevelLoaded();
    Task<> Ask();
    static int Version();

    BOOST_DESCRIBE_CLASS(PrivacyPolicyManager, (Component), (), (), ())
};

}
