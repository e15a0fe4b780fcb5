#pragma once
#include "core/ApplicationConfig.h"
#include "engine/Component.h"

namespace bingo {

using namespace engine;

class ApplicationManager;
class Player;
class PopupsManager;

// Who has been away for long finds a gift and a kind word, unless a message has just brought him back.
class WelcomeBackRewardManager : public Object {
public:
    WelcomeBackRewardManager(Ref<Player> player, Ref<ApplicationManager> applicationManager, Ref<PopupsManager> popupsManager,
        Ref<Component> contextBehaviour, WelcomeBackSettings settings);
    void Start();

private:
    void OnInactivityTimeChecking();
    Task<> Welcome();

    Ref<Player> player;
    Ref<ApplicationManager> applicationManager;
    Ref<PopupsManager> popupsManager;
    Ref<Component> contextBehaviour; // its life ends the wait
    WelcomeBackSettings settings;
    bool started = false, processing = false;
};

}
