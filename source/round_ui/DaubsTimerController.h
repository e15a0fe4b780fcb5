#pragma once
#include "ui/TimerController.h"

namespace bingo {

// How long the player's numbers are still daubed for him, or else pointed out. Without either it stands there as a door to
// the shop.
class DaubsTimerController : public Component {
protected:
    void OnFirstFrame() override;

private:
    void UpdateTimer();

    Ref<SceneObject> enabledView, disabledView, autoDaubIcon, daubHintIcon;
    Ref<Label> timerLabel;
    Held<TimerController> timer;
    BOOST_DESCRIBE_CLASS(DaubsTimerController, (Component), (), (), (enabledView, disabledView, autoDaubIcon, daubHintIcon, timerLabel))
};

}
