#pragma once
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class LobbyScrollController;

// When nothing has been touched for a while, a wing points at the booth where the player is. Any touch sends it away.
class LobbyInactivityMonitor : public Component {
public:
    void Initialize(Ref<LobbyScrollController> lobbyScroll, float inactivityTimeoutSeconds);

protected:
    void Update() override;

private:
    void OnTouched();

    Ref<LobbyScrollController> lobbyScroll;
    float inactivityTimeoutSeconds = 0, inactiveSeconds = 0;
    Ref<SceneObject> cursor;

    BOOST_DESCRIBE_CLASS(LobbyInactivityMonitor, (Component), (), (), ())
};

}
