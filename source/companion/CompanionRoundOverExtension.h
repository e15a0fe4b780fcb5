#pragma once
#include "companion/AssistPolicy.h"
#include "round/IRoundOverExtension.h"

namespace bingo {

class RoundCompanion;

// The bingos are gone, but a card of the player's was close: the owl throws in some extra time, before anybody asks for it.
class CompanionRoundOverExtension : public IRoundOverExtension {
public:
    static constexpr float RoundOverTransitionDurationSeconds = 2;

    static void Install(Ref<RoundCompanion> companion); // for the room in which he is
    CompanionRoundOverExtension(IRoundOverContext& context, Ref<RoundCompanion> companion) : context(context), companion(companion) {}

    bool IsActive() const override { return isActive; }
    bool TryHandleRoundOver() override;
    void HandleRoundStarted() override { isActive = false; }

private:
    Routine RunIntroThenStart(AssistPolicy::Mode mode);

    IRoundOverContext& context;
    Ref<RoundCompanion> companion;
    bool isActive = false;
};

}
