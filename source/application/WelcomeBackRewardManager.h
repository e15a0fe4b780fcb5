#pragma once
#include "core/ApplicationConfig.h"
#include "engine/Component.h"

namespace bingo {

using namespace engine;

// After a long time away the player finds a gift and a kind word, unless a message has just brought him back.
class WelcomeBackRewardManager : public Object {
public:
    explicit WelcomeBackRewardManager(WelcomeBackSettings settings) : settings(std::move(settings)) {}
    void Start();

private:
    void OnInactivityTimeChecking();
    Task<> Welcome();

    WelcomeBackSettings settings;
    bool started = false, wasChecked = false, processing = false;
};

}
