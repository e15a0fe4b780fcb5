#pragma once
#include "engine/Common.h"

namespace bingo {

// How long the player waits behind the loading screen before the game goes on without the server. After the first time-out he
// waits twice as long. The time stands still while he is being asked something.
class LoginTimeout {
public:
    void SetSeconds(double value) { seconds = value; }
    void Start(); // does nothing while it runs
    void Stop() { isRunning = false; }
    bool Update(double now); // game time, once a frame; true: he has waited long enough

    struct Pause { // stops the time as long as it exists
        explicit Pause(LoginTimeout& timeout) : timeout(timeout) { ++timeout.pauses; }
        Pause(const Pause&) = delete;
        ~Pause() { --timeout.pauses; }
        LoginTimeout& timeout;
    };

private:
    double seconds = 15, remaining = 0, previous = 0;
    bool isRunning = false, wasOver = false;
    int pauses = 0;
};

}
