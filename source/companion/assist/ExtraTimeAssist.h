#pragma once
#include "companion/CompanionRecords.h"
#include "companion/assist/MagicBallAssist.h"

namespace bingo {

enum class CompanionChoiceOutcome;

// When the owl adds time to a close round, and with whose. The first one is a gift, then he asks; a yes is good for some free
// ones, and after these he may use the player's own. A failure never costs the gift or the last free one.
class ExtraTimeAssist : public Object {
public:
    enum class Mode { Demo, Trial, Purchase };
    ExtraTimeAssist(Held<AssistStateStore> store, Held<MagicBallAssist> magicBall) : MagicBall(magicBall), store(store), state(store->Get(AssistFeature::ExtraTime)) {}

    // ---- Before
    bool ShouldSuppressActiveAssistForCompanionIntro() const { return !store->Onboarding.companionIntroCompleted; } // they don't know each other yet
    bool ShouldDeferExtraTimeForMagicBallOnboarding() const; // he introduces one thing at a time
    std::optional<Mode> TryBegin();

    // ---- It has started
    void CountUse(Mode mode);
    int TrialUsesLeft() const { return std::max(state.trialRoundsLeft, 0); }
    bool IsPurchaseOfferPending() const { return state.extraTimePendingPurchaseOffer; }

    // ---- It is over
    void MarkDemoFinished();
    void ApplyConsentOutcome(CompanionChoiceOutcome outcome);       // no answer: the gift comes again
    void ApplyPurchaseOfferOutcome(CompanionChoiceOutcome outcome); // no answer: the last free one does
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
