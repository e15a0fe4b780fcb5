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
    Event<> ConfigsWasUpdated; // a new configuration holds

    // ---- The session: from the start until the player leaves
    Event<> SessionStart, SessionEnd;
    void SetSessionStatus(bool value);
    void QuitWithDelay(); // what he has just touched is seen to answer

    // ---- Whether something may come between the player and his game now. Each who says no has to take it back.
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
