/*
 * Keeps the game covered while at least one named source holds it, and reports to analytics when
 * that lasts long. The static Show and Hide do nothing without an instance. Once the cover is
 * down, the next source to come raises it and starts the reports; the last to let go takes it down
 * and stops them.
 */
#include "ui/LoadingScreen.h"
#include "analytics/Analytic.h"
#include "core/ApplicationConfig.h"
#include "engine/Clocks.h"
#include "ui/InputHelper.h"

namespace bingo {

REGISTER(LoadingScreen);

void LoadingScreen::UniqueAwake()
{
    sources.clear();
    isShowing = true;
}

void LoadingScreen::SetConfig(const ApplicationConfig& config) { timeOutEvents = config.LoadingScreenTimeOutEvents; }

void LoadingScreen::Show(const std::string& source)
{
    if(auto screen = Instance()) screen->ShowInternal(source);
}

void LoadingScreen::Hide(const std::string& source)
{
    if(auto screen = Instance()) screen->HideInternal(source);
}

void LoadingScreen::ShowInternal(const std::string& source)
{
    // isShowing is already true when the game starts, so a Show at that time only adds its source,
    // without raising Shown.
    if(!isShowing) {
        view->SetActive(true);
        isShowing = true;
        startShowingTime = clocks.Game();
        timeOutRoutine = StartRoutine(SendTimeOutEvents(timeOutEvents));
        Shown();
    }
    // A source is listed once: two Shows from PLAY_FAB are undone by one Hide.
    if(std::find(sources.begin(), sources.end(), source) == sources.end()) sources.push_back(source);
}

void LoadingScreen::HideInternal(const std::string& source)
{
    std::erase(sources, source);
    if(!sources.empty()) return;
    view->SetActive(false);
    isShowing = false;
    StopRoutine(timeOutRoutine);
    Hidden();
}

// Reports who holds the screen when it stays up for long. Each time-out begins when the one before it has ended.
Routine LoadingScreen::SendTimeOutEvents(std::vector<TimeOutEvents> events)
{
    for(auto& event : events) {
        co_await Seconds(event.TimeOut);
        EventParameters parameters;
        // Read when the time-out ends, so the event names the holders of that moment as source_1,
        // source_2 and so on.
        for(std::size_t i = 0; i < sources.size(); ++i) parameters["source_" + std::to_string(i + 1)] = sources[i];
        Analytic::SendEvent(event.EventName, parameters);
    }
}

void LoadingScreen::ShowWaitView()
{
    waitView->SetActive(true);
    InputHelper::SwitchOff();
}

void LoadingScreen::HideWaitView()
{
    waitView->SetActive(false);
    InputHelper::SwitchOn();
}

}
