#pragma once
#include "engine/Camera.h"
#include "engine/Class.h"

namespace bingo {

using namespace engine;

// On each camera of a scene: a full-screen popup lets it rest.
class CameraController : public Component {
public:
    void EnableCamera(bool isEnable);

protected:
    void OnFirstFrame() override;
    void OnDestroyed() override;

private:
    Optional<Camera> cameraComponent; // the one on its own object, when none is named

    BOOST_DESCRIBE_CLASS(CameraController, (Component), (), (), (cameraComponent))
};

}
