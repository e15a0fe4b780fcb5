#pragma once
#include "engine/Object.h"

// How far the owl has come with each kind of help, and how the player has answered. It is stored.
namespace bingo {

using namespace engine;

// These are stored as numbers: add new values at the end.
enum class AssistFeature { DaubHint, AutoDaub, MagicBallAutoArm, ExtraTime };
enum class AssistLifecycle { Off, Armed, Active, Cooldown };
enum class AssistFlowOwnerFeature { None, DaubHint, MagicBall, AutoDaub };
enum class AssistFlowOwnerPhase { None, TrialOfferPending, TrialActive, TrialStatus, PurchaseOfferPending };
BOOST_DESCRIBE_ENUM(AssistFeature, DaubHint, AutoDaub, MagicBallAutoArm, ExtraTime)
BOOST_DESCRIBE_ENUM(AssistLifecycle, Off, Armed, Active, Cooldown)
BOOST_DESCRIBE_ENUM(AssistFlowOwnerFeature, None, DaubHint, MagicBall, AutoDaub)
BOOST_DESCRIBE_ENUM(AssistFlowOwnerPhase, None, TrialOfferPending, TrialActive, TrialStatus, PurchaseOfferPending)

constexpr AssistFeature AllAssistFeatures[]{AssistFeature::DaubHint, AssistFeature::AutoDaub, AssistFeature::MagicBallAutoArm,
    AssistFeature::ExtraTime};

// One kind of help. Times are in Unix seconds; 0: never.
struct AssistFeatureState {
    AssistFeature feature = AssistFeature::DaubHint;

    // ---- Help for whole rounds
    AssistLifecycle state = AssistLifecycle::Off;
    int roundsLeft = 0;
    std::int64_t cooldownUntilUnix = 0, lastTriggerUnix = 0;
    int prepaidSegments = 0;                 // of the owl's energy
    std::int64_t superchargeUntilUnix = 0;   // the owl helps until then in any case

    // ---- What was offered, and what the player said
    std::int64_t lastOfferUnix = 0;
    std::string lastDecision = "None"; // "Yes", "No"
    int trialRoundsLeft = 0;           // free rounds; for extra time, free uses
    int featureCooldownRounds = 0;     // rounds in which the owl doesn't offer it
    int purchaseDeclinedCount = 0;
    std::string lastPurchaseSku = {};

    // ---- Hints: numbers that the player overlooked before the owl helped and since. The renewal is a second trial after bought time.
    int daubHintBaselineMissed = 0, daubHintLastRoundMissed = 0;
    bool daubHintComparisonUsed = false; // the owl has told the difference
    bool daubHintRenewalTrialPending = false, daubHintRenewalTrialOffered = false, daubHintRenewalBridgePending = false;
    bool daubHintDeferredRenewalAssist = false; // another help has the turn, but the owl points out numbers all the same
    int daubHintDeferredRenewalRoundsLeft = 0;

    // ---- Automatic daubing
    int autoDaubBaselineMissed = 0, autoDaubLastRoundMissed = 0;
    bool autoDaubComparisonUsed = false;
    std::int64_t lastExpiryWarningUnix = 0;

    // ---- Magic balls
    bool magicBallDemoShown = false;
    int magicBallTrialLeft = 0, magicBallPurchaseLeft = 0, magicBallPendingNearMiss = 0;
    bool magicBallPendingTrialOffer = false, magicBallRenewalTrialPending = false, magicBallPendingPurchaseOffer = false;
    bool magicBallPurchaseBalanceEnabled = false; // the owl may throw the player's own
    bool magicBallPurchaseUsed = false, magicBallPurchaseDepletedNotified = false;

    // ---- Extra time
    bool extraTimeDemoShown = false, extraTimeConsentPending = false, extraTimePendingPurchaseOffer = false;
    bool extraTimeLastTrialRecoveryPending = false; // the last free use comes back if the question after it stays unanswered
    bool extraTimePurchaseAssistEnabled = false;    // the owl may use the player's own

    bool Said(const char* answer) const { return lastDecision == answer; }
    void Arm(int rounds);
    void Activate();
    void Disarm(); // keeps the answers and rests
    void StartCooldownSeconds(int seconds);
    void Rest(int rounds) { featureCooldownRounds = std::max(featureCooldownRounds, rounds); }
    bool HasWaitingMagicBallOffer() const { return magicBallPendingTrialOffer || magicBallRenewalTrialPending || magicBallPendingPurchaseOffer; }
};
BOOST_DESCRIBE_STRUCT(AssistFeatureState, (), (feature, state, roundsLeft, cooldownUntilUnix, lastTriggerUnix, prepaidSegments, superchargeUntilUnix,
    lastOfferUnix, lastDecision, trialRoundsLeft, featureCooldownRounds, purchaseDeclinedCount, lastPurchaseSku, daubHintBaselineMissed,
    daubHintLastRoundMissed, daubHintComparisonUsed, daubHintRenewalTrialPending, daubHintRenewalTrialOffered, daubHintRenewalBridgePending,
    daubHintDeferredRenewalAssist, daubHintDeferredRenewalRoundsLeft, autoDaubBaselineMissed, autoDaubLastRoundMissed, autoDaubComparisonUsed,
    lastExpiryWarningUnix, magicBallDemoShown, magicBallTrialLeft, magicBallPurchaseLeft, magicBallPendingNearMiss, magicBallPendingTrialOffer,
    magicBallRenewalTrialPending, magicBallPendingPurchaseOffer, magicBallPurchaseBalanceEnabled, magicBallPurchaseUsed,
    magicBallPurchaseDepletedNotified, extraTimeDemoShown, extraTimeConsentPending, extraTimePendingPurchaseOffer, extraTimeLastTrialRecoveryPending,
    extraTimePurchaseAssistEnabled))

// After rounds the owl speaks of one kind of help only, until its trial and the question after it are done. That help has the turn.
struct AssistFlowOwnerState {
    AssistFlowOwnerFeature ownerFeature = AssistFlowOwnerFeature::None;
    AssistFlowOwnerPhase ownerPhase = AssistFlowOwnerPhase::None;
    std::string pendingVariant, ownerReason;
    std::int64_t acquiredAtUnix = 0;
};
BOOST_DESCRIBE_STRUCT(AssistFlowOwnerState, (), (ownerFeature, ownerPhase, pendingVariant, ownerReason, acquiredAtUnix))

// Whether the owl has introduced itself. It gives no help before that.
struct CompanionOnboardingState {
    bool companionIntroCompleted = false;
    std::int64_t companionIntroCompletedAtUnix = 0;
    std::string companionIntroCompletedReason;
};
BOOST_DESCRIBE_STRUCT(CompanionOnboardingState, (), (companionIntroCompleted, companionIntroCompletedAtUnix, companionIntroCompletedReason))

AssistFlowOwnerFeature ToFlowOwnerFeature(AssistFeature feature); // None: this help never has the turn
std::optional<AssistFeature> ToAssistFeature(AssistFlowOwnerFeature feature);

// All of the owl's decisions share one store and change its records in place. A damaged record begins anew.
class AssistStateStore : public Object {
public:
    AssistStateStore() { Load(); }
    void Load();
    void Save();
    void SaveFeature(AssistFeature feature);
    void SaveFlowOwner();
    void SaveOnboarding();

    AssistFeatureState& Get(AssistFeature feature) { return states[std::size_t(feature)]; }
    AssistFeatureState& MagicBall() { return Get(AssistFeature::MagicBallAutoArm); }
    CompanionOnboardingState Onboarding;

    // ---- The turn
    AssistFlowOwnerState FlowOwner;
    bool Owns(AssistFeature feature) const;
    bool OwnsTrial(AssistFeature feature) const; // has the turn for a running trial
    void GiveTurn(AssistFeature feature, AssistFlowOwnerPhase phase, const std::string& variant, const std::string& reason);
    void ReleaseTurn();
    void ReleaseTurnOf(AssistFeature feature) { if(Owns(feature)) ReleaseTurn(); }

private:
    void Write(AssistFeature feature);

    std::array<AssistFeatureState, std::size(AllAssistFeatures)> states;
};

}
