/*
 * Polls a tracker in a routine and hands its values to the display methods of the subclass.
 * StartMonitoring puts a new routine in place of the old one. The routine raises Finished at its
 * end, once the tracker reports that the loading is complete.
 */
#include "content/PreloadProgressView.h"
#include "engine/Class.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"

namespace bingo {

REGISTER(PreloadProgressViewCompact);
REGISTER(PreloadProgressViewDetailed);

void PreloadProgressView::StartMonitoring(Held<PreloadProgressTracker> next)
{
    // Has to come first, since it also clears the tracker.
    StopMonitoring();
    tracker = std::move(next);
    if(tracker) ShowTitle(tracker->GetTitle());
    monitoring = StartRoutine(Monitor());
}

void PreloadProgressView::StopMonitoring()
{
    StopRoutine(monitoring);
    monitoring = nullptr;
    tracker = nullptr;
}

Routine PreloadProgressView::Monitor()
{
    ShowProgress(0);
    ShowTimeLeft(-1);
    if(tracker) tracker->StartTimeTracking();
    while(tracker && !tracker->IsPreloaded()) {
        ShowProgress(tracker->GetProgress());
        ShowTimeLeft(tracker->GetEstimatedRemainingTimeSeconds());
        co_await Seconds(updateInterval);
    }
    // Without a tracker the loop is skipped, so a null one still shows full progress and raises
    // Finished.
    ShowProgress(1);
    Finished();
}

void PreloadProgressViewCompact::ShowProgress(float progress)
{
    progressSprite->SetFillAmount(progress);
    percentLabel->SetText(fmt::format("{:.0f}%", progress * 100));
}

// 125 seconds become 02:05. The tracker gives 3599 at most, which still fits as 59:59.
std::string PreloadProgressViewDetailed::FormatTimeLeft(int seconds)
{
    return seconds < 0 ? "It may take a few minutes..." : fmt::format("Time left: {:02}:{:02}", seconds / 60, seconds % 60);
}

void PreloadProgressViewDetailed::ShowTitle(const std::string& title) { if(titleLabel) titleLabel->SetText(title); }
void PreloadProgressViewDetailed::ShowProgress(float progress) { progressBar->SetValue(progress); }
void PreloadProgressViewDetailed::ShowTimeLeft(int seconds) { timeLabel->SetText(FormatTimeLeft(seconds)); }

}
