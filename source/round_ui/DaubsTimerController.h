#pragma once
#include "ui/TimerController.h"

namespace bingo {

// The remaining time of auto daub, or else of daub hints. Without either, it is a button that leads to the shop.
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
