#pragma once
#include "companion/assist/AssistStateStore.h"

namespace bingo {

// Help for a whole round that the player hasn't bought: what a trial has promised, or what bridges the time until the owl has
// asked whether he may go on.
class AIAssistHintsManager : public Object {
public:
    explicit AIAssistHintsManager(Held<AssistStateStore> store) : store(store) {}
    void OnRoundStarted();
    bool PointsOut() const { return pointsOut; } // called numbers, in this round
    bool Daubs() const { return daubs; }

    // ---- For a time he offers nothing, and only speaks of the rounds
    static void StartCooldownSeconds(int seconds);
    static bool IsInCooldown();

private:
    Held<AssistStateStore> store;
    bool pointsOut = false, daubs = false;
};

}
