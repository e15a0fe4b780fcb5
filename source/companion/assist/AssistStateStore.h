#pragma once
#include "engine/Object.h"

// How far the owl has come with each kind of help, and what the player thinks of it. It lasts over runs of the game.
namespace bingo {

using namespace engine;

// All of these are stored as their numbers.
enum class AssistFeature { DaubHint, AutoDaub, MagicBallAutoArm, ExtraTime };
enum class AssistLifecycle { Off, Armed, Active, Cooldown };
enum class AssistFlowOwnerFeature { None, DaubHint, MagicBall, AutoDaub };
enum class AssistFlowOwnerPhase { None, TrialOfferPending, TrialActive, TrialStatus, PurchaseOfferPending };
BOOST_DESCRIBE_ENUM(AssistFeature, DaubHint, AutoDaub, MagicBallAutoArm, ExtraTime)
BOOST_DESCRIBE_ENUM(AssistLifecycle, Off, Armed, Active, Cooldown)
BOOST_DESCRIBE_ENUM(AssistFlowOwnerFeature, None, DaubHint, MagicBall, AutoDaub)
BOOST_DESCRIBE_ENUM(AssistFlowOwnerPhase, None, TrialOfferPending, TrialActive, TrialStatus, PurchaseOfferPending)

constexpr AssistFeature AllAssistFeatures[]{AssistFeature::DaubHint, AssistFeature::AutoDaub, AssistFeature::MagicBallAutoArm, AssistFeature::ExtraTime};

// One kind of help. A time is in Unix seconds, 0: never.
struct AssistFeatureState {
    AssistFeature feature = AssistFeature::DaubHint;

    // ---- Help for whole rounds
    AssistLifecycle state = AssistLifecycle::Off;
    int roundsLeft = 0;
    std::int64_t cooldownUntilUnix = 0, lastTriggerUnix = 0;
    int prepaidSegments = 0;                 // of his energy
    std::int64_t superchargeUntilUnix = 0;   // he helps until then, whatever else holds

    // ---- What was offered, and what the player said
    std::int64_t lastOfferUnix = 0;
    std::string lastDecision = "None"; // "Yes", "No"
    int trialRoundsLeft = 0;           // free rounds; of extra time: free uses
    int featureCooldownRounds = 0;     // for which nothing is offered
    int purchaseDeclinedCount = 0;
    std::string lastPurchaseSku = {};

    // ---- Hints: how many numbers were overlooked before he helped and since, and a second trial once bought time is over
    int daubHintBaselineMissed = 0, daubHintLastRoundMissed = 0;
    bool daubHintComparisonUsed = false; // he has told it
    bool daubHintRenewalTrialPending = false, daubHintRenewalTrialOffered = false, daubHintRenewalBridgePending = false;
    bool daubHintDeferredRenewalAssist = false; // another help has the word; he points out numbers all the same
    int daubHintDeferredRenewalRoundsLeft = 0;

    // ---- Automatic daubing
    int autoDaubBaselineMissed = 0, autoDaubLastRoundMissed = 0;
    bool autoDaubComparisonUsed = false;
    std::int64_t lastExpiryWarningUnix = 0;

    // ---- Magic balls
    bool magicBallDemoShown = false;
    int magicBallTrialLeft = 0, magicBallPurchaseLeft = 0, magicBallPendingNearMiss = 0;
    bool magicBallPendingTrialOffer = false, magicBallRenewalTrialPending = false, magicBallPendingPurchaseOffer = false;
    bool magicBallPurchaseBalanceEnabled = false; // he may throw the player's own
    bool magicBallPurchaseUsed = false, magicBallPurchaseDepletedNotified = false;

    // ---- Extra time
    bool extraTimeDemoShown = false, extraTimeConsentPending = false, extraTimePendingPurchaseOffer = false;
    bool extraTimeLastTrialRecoveryPending = false; // the last free use comes back, unless its question is answered
    bool extraTimePurchaseAssistEnabled = false;    // he may use the player's own

    bool Said(const char* answer) const { return lastDecision == answer; }
    void Arm(int rounds);
    void Activate();
    void Disarm(); // what he has to remember stays
    void StartCooldownSeconds(int seconds);
    void Rest(int rounds) { featureCooldownRounds = std::max(featureCooldownRounds, rounds); }
    bool HasWaitingMagicBallOffer() const { return magicBallPendingTrialOffer || magicBallRenewalTrialPending || magicBallPendingPurchaseOffer; }
};
BOOST_DESCRIBE_STRUCT(AssistFeatureState, (), (feature, state, roundsLeft, cooldownUntilUnix, lastTriggerUnix, prepaidSegments, superchargeUntilUnix, lastOfferUnix,
    lastDecision, trialRoundsLeft, featureCooldownRounds, purchaseDeclinedCount, lastPurchaseSku, daubHintBaselineMissed, daubHintLastRoundMissed, daubHintComparisonUsed,
    daubHintRenewalTrialPending, daubHintRenewalTrialOffered, daubHintRenewalBridgePending, daubHintDeferredRenewalAssist, daubHintDeferredRenewalRoundsLeft,
    autoDaubBaselineMissed, autoDaubLastRoundMissed, autoDaubComparisonUsed, lastExpiryWarningUnix, magicBallDemoShown, magicBallTrialLeft, magicBallPurchaseLeft,
    magicBallPendingNearMiss, magicBallPendingTrialOffer, magicBallRenewalTrialPending, magicBallPendingPurchaseOffer, magicBallPurchaseBalanceEnabled, magicBallPurchaseUsed,
    magicBallPurchaseDepletedNotified, extraTimeDemoShown, extraTimeConsentPending, extraTimePendingPurchaseOffer, extraTimeLastTrialRecoveryPending, extraTimePurchaseAssistEnabled))

// After a round he speaks of one kind of help only, until its trial and its question are through. This is whose turn it is.
struct AssistFlowOwnerState {
    AssistFlowOwnerFeature ownerFeature = AssistFlowOwnerFeature::None;
    AssistFlowOwnerPhase ownerPhase = AssistFlowOwnerPhase::None;
    std::string pendingVariant, ownerReason;
    std::int64_t acquiredAtUnix = 0;
};
BOOST_DESCRIBE_STRUCT(AssistFlowOwnerState, (), (ownerFeature, ownerPhase, pendingVariant, ownerReason, acquiredAtUnix))

// Whether he has said who he is. He helps nobody before that.
struct CompanionOnboardingState {
    bool companionIntroCompleted = false;
    std::int64_t companionIntroCompletedAtUnix = 0;
    std::string companionIntroCompletedReason;
};
BOOST_DESCRIBE_STRUCT(CompanionOnboardingState, (), (companionIntroCompleted, companionIntroCompletedAtUnix, companionIntroCompletedReason))

AssistFlowOwnerFeature ToFlowOwnerFeature(AssistFeature feature); // None: it never has the turn
std::optional<AssistFeature> ToAssistFeature(AssistFlowOwnerFeature feature);

// There is one, which all his decisions share and change in place. Damaged records begin anew.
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
    bool OwnsTrial(AssistFeature feature) const; // one that runs
    void GiveTurn(AssistFeature feature, AssistFlowOwnerPhase phase, const std::string& variant, const std::string& reason);
    void ReleaseTurn();
    void ReleaseTurnOf(AssistFeature feature) { if(Owns(feature)) ReleaseTurn(); }

private:
    void Write(AssistFeature feature);

    std::array<AssistFeatureState, std::size(AllAssistFeatures)> states;
};

}
