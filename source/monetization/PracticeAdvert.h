#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

// The fair's own poster, where a game in the shops would show an advertisement: who looks at it for a few seconds has earned
// his reward.
class PracticeAdvertPopupController : public AnimatedPopupController {
public:
    bool WasSeen() const { return wasSeen; }

protected:
    void OnCreated() override;

private:
    static constexpr int Seconds = 5;
    Routine CountDown();

    Ref<Sprite> picture;
    Ref<Label> roomName, countdown;
    Ref<SceneObject> doneButton;
    bool wasSeen = false;

    BOOST_DESCRIBE_CLASS(PracticeAdvertPopupController, (AnimatedPopupController), (), (), (picture, roomName, countdown, doneButton))
};

}
