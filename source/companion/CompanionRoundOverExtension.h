#pragma once
#include "companion/assist/ExtraTimePlans.h"
#include "round/IRoundOverExtension.h"

namespace bingo {

// All bingos are taken, but one of the player's cards was close: the owl adds some extra time unasked. When that is over, the owl
// asks whether it may do so again, tells what the time has brought, or offers more for sale. The round always ends.
class CompanionRoundOverExtension : public IRoundOverExtension {
public:
    static constexpr float RoundOverTransitionDurationSeconds = 2;

    static void Install(); // rounds that begin from now on have it
    explicit CompanionRoundOverExtension(IRoundOverContext& context) : context(context) {}

    bool IsActive() const override { return isActive; }
    bool TryHandleRoundOver() override;
    bool TryHandleOverlayFinished() override;
    void HandleRoundStarted() override { Reset(); }

private:
    bool TryStart();
    bool FinishWithoutOffer(); // the owl is still introducing something else
    int CountUserBingos() const;
    void Reset() { isActive = hasStarted = isFinishing = false; }
    void GiveUp(); // no time was added

    Routine ShowRoundOver();
    Routine RunIntroThenStart();
    Task<bool> ShowIntro(Task<> announced);
    Routine RunAfterwardsThenFinish();
    Task<> SayAfterwards(Task<> announced);
    Task<CompanionChoiceOutcome> AskConsent(Task<> announced);
    Task<CompanionChoiceOutcome> OfferPurchase(Task<> announced);
    Task<> TellStatus(Task<> announced);

    IRoundOverContext& context;
    Held<ExtraTimeAssist> assist;
    ExtraTimeRun run;
    int bingosBefore = 0;
    bool isActive = false, hasStarted = false, isFinishing = false;
};

}
