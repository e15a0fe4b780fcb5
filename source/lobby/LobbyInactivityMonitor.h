#pragma once
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class LobbyScrollController;

// After a while without a touch, a wing points to the booth of the player's current room. Any touch hides it.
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
