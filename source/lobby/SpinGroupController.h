#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The lobby's button for the daily gift, or the time until the next one. Around it is a lamp for each day of the cycle. The
// lamps up to the current day are lit, and that of the current day is the largest.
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
    Optional<SceneObject> marks; // the parent of the lamps
    Template<Sprite> mark;
    float marksRadius = 94;
    std::vector<Ref<Sprite>> lamps;

    BOOST_DESCRIBE_CLASS(SpinGroupController, (Component), (OnSpinClick), (), (spinButton, nextSpinTimer, timerLabel, marks, mark, marksRadius))
};

}
