#pragma once
#include "companion/assist/ExtraTimePlans.h"
#include "round/IRoundOverExtension.h"

namespace bingo {

// The bingos are gone, but a card of the player's was close: the owl throws in some extra time, before anybody asks for it. When
// it is over, he asks whether he may do so again, tells what it has brought, or has some more to sell. The round always ends.
class CompanionRoundOverExtension : public IRoundOverExtension {
public:
    static constexpr float RoundOverTransitionDurationSeconds = 2;

    static void Install(); // he is there
    explicit CompanionRoundOverExtension(IRoundOverContext& context) : context(context) {}

    bool IsActive() const override { return isActive; }
    bool TryHandleRoundOver() override;
    bool TryHandleOverlayFinished() override;
    void HandleRoundStarted() override { Reset(); }

private:
    bool TryStart();
    bool FinishWithoutOffer(); // the owl introduces one thing at a time
    int CountUserBingos() const;
    void Reset() { isActive = hasStarted = isFinishing = false; }
    void GiveUp(); // before the time was added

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
