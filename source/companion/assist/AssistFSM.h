#pragma once
#include "companion/assist/AssistStateStore.h"

namespace bingo {

// Steps each kind of help from round to round: what was granted becomes active when a round begins, and ends when nothing
// covers it any more, neither rounds nor a trial nor bought time.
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
