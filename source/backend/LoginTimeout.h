#pragma once
#include "engine/Common.h"

namespace bingo {

// How long the player waits behind the loading screen before the game goes on without the server. The second time he is
// more patient. Nothing counts while he is asked something.
class LoginTimeout {
public:
    void SetSeconds(double value) { seconds = value; }
    void Start(); // one that runs goes on
    void Stop() { isRunning = false; }
    bool Update(double now); // game time, once a frame; true: he has waited long enough

    struct Pause { // for as long as it lives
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
