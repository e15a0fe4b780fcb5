#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The door to the day's gift. When he has had it, the time until the next one stands in its place. Round it shines a lamp for
// each day that he has come, the brightest for the next.
class SpinGroupController : public Component {
public:
    void OnSpinClick();

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    Routine Watch();
    void Show();
    void OnPackPreloaded(const std::string&) { Show(); }

    Ref<SceneObject> spinButton, nextSpinTimer;
    Ref<Label> timerLabel;
    Optional<SceneObject> marks; // one for each day of the cycle
    Template<Sprite> mark;
    float marksRadius = 94;
    std::vector<Ref<Sprite>> lamps;

    BOOST_DESCRIBE_CLASS(SpinGroupController, (Component), (OnSpinClick), (), (spinButton, nextSpinTimer, timerLabel, marks, mark, marksRadius))
};

}
