/*
 * Shows the time left until a given moment and swaps two views when it is reached. SetTime draws
 * the first value itself and then leaves the rest to a routine on the host; without a host the
 * label stays at that value.
 */
#include "ui/TimerController.h"
#include "core/FormatUtility.h"

namespace bingo {

TimerController::TimerController(Ref<SceneObject> enabledView, Ref<SceneObject> disabledView, Ref<Label> label, Ref<Component> host,
    Ref<ITimeProvider> timeProvider)
    : enabledView(enabledView), disabledView(disabledView), label(label), host(host), timeProvider(timeProvider)
{
}

void TimerController::SetTime(std::int64_t nextTime)
{
    auto now = timeProvider->GetUtcTime();
    ShowEnabled(now < nextTime);
    if(now >= nextTime) return;
    ShowTime(now, nextTime);
    if(!host) return;
    // A former countdown would go on writing its own time into the same label.
    host->StopRoutine(countdown);
    countdown = host->StartRoutine(CountDown(nextTime));
}

Routine TimerController::CountDown(std::int64_t nextTime)
{
    // The clock is read anew in each pass, so late wake-ups don't add up. The check comes after
    // the wait: once 0 is shown, it stays for a second before Stopped.
    for(std::int64_t now = 0; now < nextTime; co_await RealSeconds(1)) {
        if(!timeProvider) co_return;
        now = timeProvider->GetUtcTime();
        ShowTime(now, nextTime);
    }
    ShowEnabled(false);
    Stopped();
}

void TimerController::ShowEnabled(bool enabled)
{
    if(enabledView) enabledView->SetActive(enabled);
    if(disabledView) disabledView->SetActive(!enabled);
}

void TimerController::ShowTime(std::int64_t now, std::int64_t nextTime)
{
    if(label) label->SetText(FormatUtility::FormatToTime(std::max<std::int64_t>(nextTime - now, 0), FormatUtility::TimeFormat::HMS));
}

}
