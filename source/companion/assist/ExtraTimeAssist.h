#pragma once
#include "companion/CompanionRecords.h"
#include "companion/assist/MagicBallAssist.h"

namespace bingo {

enum class CompanionChoiceOutcome;

// Decides when the owl adds extra time to a close round, and who pays for it. The first one is a gift, and then the owl asks. After
// a yes some more are free, and then the owl may use the player's own. A failure never costs the gift or the last free one.
class ExtraTimeAssist : public Object {
public:
    enum class Mode { Demo, Trial, Purchase };
    ExtraTimeAssist(Held<AssistStateStore> store, Held<MagicBallAssist> magicBall)
        : MagicBall(magicBall), store(store), state(store->Get(AssistFeature::ExtraTime)) {}

    // ---- Before the time is added
    bool ShouldSuppressActiveAssistForCompanionIntro() const { return !store->Onboarding.companionIntroCompleted; } // no introduction yet
    bool ShouldDeferExtraTimeForMagicBallOnboarding() const; // the owl introduces one thing at a time
    std::optional<Mode> TryBegin();

    // ---- The time has been added
    void CountUse(Mode mode);
    int TrialUsesLeft() const { return std::max(state.trialRoundsLeft, 0); }
    bool IsPurchaseOfferPending() const { return state.extraTimePendingPurchaseOffer; }

    // ---- The added time is over
    void MarkDemoFinished();
    void ApplyConsentOutcome(CompanionChoiceOutcome outcome);       // no answer: the gift comes again
    void ApplyPurchaseOfferOutcome(CompanionChoiceOutcome outcome); // no answer: the last free one comes again
    void RollbackDemo();
    void RecoverLastTrialForRetry();

    const Held<MagicBallAssist> MagicBall;

private:
    bool TryBeginPurchase();
    bool TryBeginDemo();
    bool TryBeginTrial() const;
    void Answer(bool isAccepted, int trialRounds);
    void Save() { store->SaveFeature(AssistFeature::ExtraTime); }

    Held<AssistStateStore> store;
    AssistFeatureState& state;
};

}
