#pragma once
#include "companion/assist/AssistStateStore.h"

namespace bingo {

// The lifecycle of each kind of help. Granted help becomes active when a round begins. It ends when the player has no rounds, no
// trial and no bought time left for it.
class AssistFSM : public Object {
public:
    explicit AssistFSM(Held<AssistStateStore> store) : store(store) {}
    void ArmFeature(AssistFeature feature, int rounds);
    void OnRoundStarted();
    void OnRoundFinished();

private:
    bool IsCovered(const AssistFeatureState& state, std::int64_t now) const;
    void Log(const AssistFeatureState& state, const char* reason) const;
    void Disarm(AssistFeatureState& state, const char* reason);

    Held<AssistStateStore> store;
};

}
