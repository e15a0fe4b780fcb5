#pragma once
#include "companion/assist/AssistStateStore.h"

namespace bingo {

// Free help for a whole round. It belongs to a trial, or fills the gap until the owl asks whether it may go on.
class AIAssistHintsManager : public Object {
public:
    explicit AIAssistHintsManager(Held<AssistStateStore> store) : store(store) {}
    void OnRoundStarted();
    bool PointsOut() const { return pointsOut; } // the owl points out called numbers in this round
    bool Daubs() const { return daubs; }

    // ---- A rest in which the owl offers nothing and only speaks of the rounds
    static void StartCooldownSeconds(int seconds);
    static bool IsInCooldown();

private:
    Held<AssistStateStore> store;
    bool pointsOut = false, daubs = false;
};

}
