#pragma once
#include "engine/Camera.h"
#include "engine/Class.h"

namespace bingo {

using namespace engine;

// Stands on each camera of a scene, so that a full-screen popup can switch them off.
class CameraController : public Component {
public:
    void EnableCamera(bool isEnable);

protected:
    void OnFirstFrame() override;
    void OnDestroyed() override;

private:
    Optional<Camera> cameraComponent; // by default the one on its own object

    BOOST_DESCRIBE_CLASS(CameraController, (Component), (), (), (cameraComponent))
};

}
