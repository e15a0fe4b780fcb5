/*
 * Keeps the session and pause states, raises their events, and ends the program after a short
 * delay.
 */
#include "core/Application.h"
#include "engine/World.h"

namespace bingo {

void Application::SetSessionStatus(bool value)
{
    if(std::exchange(sessionStatus, value) != value) (value ? SessionStart : SessionEnd)();
}

void Application::QuitWithDelay() { QuitSoon().Forget(); }

Task<> Application::QuitSoon()
{
    co_await RealSeconds(0.1);
    world.Quit();
}

// Pausing comes back only when the last reason is gone: with A and B set, releasing A changes
// nothing.
void Application::SetCanPauseGame(bool value, const std::string& reason)
{
    if(!value && !reason.empty()) pauseReasons.insert(reason);
    if(value) pauseReasons.erase(reason);
    if(value && !pauseReasons.empty()) return;
    canPauseGame = value;
    OnCanPauseGame(value);
}

}
