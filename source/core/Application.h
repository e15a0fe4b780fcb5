#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include <set>

namespace bingo {

// The running game as every feature sees it: how much it may do, and whether something may come between the player and his
// game. `ApplicationManager` makes it.
class Application : public Singleton<Application> {
public:
    const ApplicationModes& Mode() const { return modes; }
    Event<> ConfigsWasUpdated; // a new configuration is in force

    // ---- The session: from the start until the player leaves
    Event<> SessionStart, SessionEnd;
    void SetSessionStatus(bool value);
    void QuitWithDelay(); // so that the button that he has just touched still moves

    // ---- Whether something may come between the player and his game now. Each reason for a no has to be taken back.
    bool CanPauseGame() const { return canPauseGame; }
    void SetCanPauseGame(bool value, const std::string& reason);

protected:
    virtual void OnCanPauseGame(bool) {}

    ApplicationModes modes;

private:
    Task<> QuitSoon();

    bool sessionStatus = false, canPauseGame = false;
    std::set<std::string> pauseReasons;
};

}
