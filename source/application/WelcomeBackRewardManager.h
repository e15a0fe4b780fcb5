#pragma once
#include "core/ApplicationConfig.h"
#include "engine/Component.h"

namespace bingo {

using namespace engine;

// Gives the player a gift when he comes back after a long time, unless a notification has brought him back.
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
