#pragma once
#include "engine/Button.h"
#include "engine/ClipPlayer.h"
#include "engine/Label.h"
#include "monetization/TimeOffer.h"

namespace bingo {

using namespace engine;

// The icon of an offer that was closed but still runs. It counts down, and disappears when the time is up.
class TimerView : public Component {
public:
    Event<> ButtonClick, TimerFinished;
    void Show(const TimeOffer& offer, bool isInRoom);
    void Hide();
    void OnClick();

private:
    Routine CountDown();

    Ref<SceneObject> timerButton, lobbyPlace, roomPlace;
    Ref<Label> timerLabel;
    Ref<ClipPlayer> hourglass; // its movement ends with the time
    TimeOffer timeOffer;
    BOOST_DESCRIBE_CLASS(TimerView, (Component), (OnClick), (), (timerButton, lobbyPlace, roomPlace, timerLabel, hourglass))
};

}
