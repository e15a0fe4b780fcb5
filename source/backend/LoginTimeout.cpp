/*
 * Counts the login time-out down frame by frame and reports its end once, provided the loading
 * screen has been up long enough.
 */
#include "backend/LoginTimeout.h"
#include "ui/LoadingScreen.h"

namespace bingo {

void LoginTimeout::Start()
{
    if(!std::exchange(isRunning, true)) remaining = wasOver ? seconds * 2 : seconds;
}

bool LoginTimeout::Update(double now)
{
    // The previous time moves on even while stopped or paused, so that time isn't counted
    // afterwards.
    double elapsed = now - std::exchange(previous, now);
    if(!isRunning || pauses) return false;
    if(remaining - elapsed > 0) {
        remaining -= elapsed;
        return false;
    }
    auto screen = LoadingScreen::Instance();
    if(!screen || !screen->IsShowing() || now - screen->StartShowingTime() <= seconds) return false; // nobody waits for it
    isRunning = false;
    return wasOver = true;
}

}
