/*
 * Shows an offer's timer in the lobby or the room and counts down once a second until the time is
 * up or Hide stops it.
 */
#include "monetization/TimerView.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(TimerView);

void TimerView::Show(const TimeOffer& offer, bool isInRoom)
{
    timeOffer = offer;
    timerButton->SetParent(isInRoom ? roomPlace : lobbyPlace);
    timerButton->SetActive(true);
    // Ends an earlier countdown, so that two don't run at once.
    StopAllRoutines();
    StartRoutine(CountDown());
}

void TimerView::Hide()
{
    timerButton->SetActive(false);
    StopAllRoutines();
}

void TimerView::OnClick()
{
    Hide();
    ButtonClick();
}

Routine TimerView::CountDown()
{
    hourglass->Sample({}, 0);
    for(std::int64_t left; (left = timeOffer.TimeLeft()) > 0; co_await Seconds(1)) {
        timerLabel->SetText(FormatUtility::FormatToTime(left, timeOffer.Format()));
        auto movement = hourglass->GetClip();
        if(!movement || movement->length < float(left) || hourglass->IsPlaying()) continue;
        hourglass->Play();
        // Starts so far in that the clip ends with the time: with 60 seconds of clip and 45 left,
        // at 15.
        hourglass->MoveTo(movement->length - float(left));
    }
    hourglass->Stop();
    Hide();
    TimerFinished();
}

}
