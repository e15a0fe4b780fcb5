/*
 * Keeps the progress of each kind of help, the turn and the owl's introduction, and stores them as
 * JSON records. Load reads them, translates former fields, and repairs counts and interrupted
 * extra time. After that, callers change the records in memory through Get, and such changes last
 * only if one of the save methods follows. GiveTurn and ReleaseTurn save the turn by themselves.
 */
#include "companion/assist/AssistStateStore.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Json.h"

namespace bingo {

namespace {

constexpr auto FlowOwnerPrefKey = "assist_flow_owner_v1", OnboardingPrefKey = "assist_onboarding_v1";
// The key contains the enum's number, so reordering AssistFeature would hand one help's record to
// another.
std::string PrefKey(AssistFeature feature) { return fmt::format("assist_state_v2_{}", int(feature)); }

template<class T> T Read(const std::string& key, const T& otherwise)
{
    T value = otherwise;
    try { ReadJson(ParseJson(PersistenceManager::GetString(key, "{}")), value); }
    catch(const JsonError& error) {
        LogInfo("{} begins anew: {}", key, error.what());
        // The value may be half filled when the error comes, so the untouched default is returned
        // instead.
        return otherwise;
    }
    return value;
}
// This only hands over the text. The public save methods call PersistenceManager::Save afterwards,
// once for all records they have written.
template<class T> void WriteRecord(const std::string& key, const T& value) { PersistenceManager::SetString(key, ToJson(value)); }

// Fields that had other names in an earlier version of the game. A running trial goes on. A waiting question is asked anew.
struct FormerState {
    bool demoShown = false, trialOfferPending = false, purchaseOfferPending = false, purchaseBalanceEnabled = false;
};
BOOST_DESCRIBE_STRUCT(FormerState, (), (demoShown, trialOfferPending, purchaseOfferPending, purchaseBalanceEnabled))

void CarryOver(const FormerState& former, AssistFeatureState& state)
{
    // A waiting purchase question becomes one last free round, after which it can be asked again.
    // A waiting trial offer or the use of the player's own supply leaves 0, and a running trial
    // with 3 rounds keeps 3.
    int left = former.purchaseOfferPending ? 1 : former.trialOfferPending || former.purchaseBalanceEnabled ? 0 : state.trialRoundsLeft;
    bool hasAgreed = former.purchaseBalanceEnabled || left > 0;
    if(hasAgreed) state.lastDecision = "Yes";
    if(state.feature == AssistFeature::MagicBallAutoArm) {
        // Magic balls now count their trial in a field of their own, so the shared count is
        // emptied.
        state.trialRoundsLeft = 0;
        state.magicBallDemoShown = former.demoShown;
        state.magicBallTrialLeft = left;
        state.magicBallPurchaseBalanceEnabled = former.purchaseBalanceEnabled;
    }
    if(state.feature == AssistFeature::ExtraTime) {
        state.trialRoundsLeft = left;
        state.extraTimeDemoShown = hasAgreed;
        state.extraTimePurchaseAssistEnabled = former.purchaseBalanceEnabled;
    }
}

void Sanitize(AssistFeatureState& state)
{
    // The loop goes over pointers so that each count is corrected in place. It runs on loading and
    // before each write, so negative values of these counts neither come in nor go out.
    for(auto count : {&state.trialRoundsLeft, &state.featureCooldownRounds, &state.purchaseDeclinedCount, &state.daubHintBaselineMissed,
            &state.daubHintLastRoundMissed, &state.autoDaubBaselineMissed, &state.autoDaubLastRoundMissed, &state.magicBallTrialLeft,
            &state.magicBallPurchaseLeft, &state.magicBallPendingNearMiss, &state.daubHintDeferredRenewalRoundsLeft}) *count = std::max(*count, 0);
    state.lastExpiryWarningUnix = std::max<std::int64_t>(state.lastExpiryWarningUnix, 0);
    if(!state.daubHintDeferredRenewalAssist) state.daubHintDeferredRenewalRoundsLeft = 0;
}

// The game was closed during extra time. The gift, or the last free use, comes back.
void RecoverExtraTime(AssistFeatureState& state)
{
    // The gift was used up, but no question is open and no answer was given. Clearing the flag
    // lets it be shown again.
    bool isUnanswered = state.extraTimeDemoShown && state.trialRoundsLeft <= 0 && !state.extraTimePendingPurchaseOffer
        && !state.Said("Yes") && !state.Said("No");
    // Consent was still awaited, so the gift starts from the beginning. This case comes first
    // because it resets everything that the other two look at.
    if(state.extraTimeConsentPending) {
        state.trialRoundsLeft = 0;
        state.extraTimeDemoShown = state.extraTimeConsentPending = state.extraTimePendingPurchaseOffer =
            state.extraTimeLastTrialRecoveryPending = false;
    }
    else if(isUnanswered) state.extraTimeDemoShown = state.extraTimeLastTrialRecoveryPending = false;
    else if(state.trialRoundsLeft <= 0 && state.extraTimePendingPurchaseOffer && state.extraTimeLastTrialRecoveryPending) {
        // The question after the last free use was open when the game closed. The use is given
        // back and the question withdrawn, so that it can follow the use again.
        state.trialRoundsLeft = 1;
        state.extraTimePendingPurchaseOffer = state.extraTimeLastTrialRecoveryPending = false;
    }
}

}

// ---- One kind of help

void AssistFeatureState::Arm(int rounds)
{
    state = AssistLifecycle::Armed;
    roundsLeft = std::max(rounds, 0);
}

void AssistFeatureState::Activate()
{
    state = AssistLifecycle::Active;
    lastTriggerUnix = TimeManager::UnixTime();
}

void AssistFeatureState::Disarm()
{
    // Only the fields named here survive; all others return to their defaults, among them the
    // running trial and the missed numbers. A new field that must outlast disarming has to be
    // added, in the order of its declaration.
    AssistFeatureState off{.feature = feature, .cooldownUntilUnix = cooldownUntilUnix, .lastTriggerUnix = lastTriggerUnix,
        .superchargeUntilUnix = superchargeUntilUnix, .lastOfferUnix = lastOfferUnix, .lastDecision = lastDecision,
        .featureCooldownRounds = featureCooldownRounds, .purchaseDeclinedCount = purchaseDeclinedCount, .lastPurchaseSku = lastPurchaseSku,
        .daubHintRenewalTrialPending = daubHintRenewalTrialPending, .daubHintRenewalTrialOffered = daubHintRenewalTrialOffered,
        .daubHintRenewalBridgePending = daubHintRenewalBridgePending};
    *this = off;
}

void AssistFeatureState::StartCooldownSeconds(int seconds)
{
    state = AssistLifecycle::Cooldown;
    cooldownUntilUnix = TimeManager::UnixTime() + std::max(seconds, 0);
}

AssistFlowOwnerFeature ToFlowOwnerFeature(AssistFeature feature)
{
    switch(feature) {
        case AssistFeature::DaubHint: return AssistFlowOwnerFeature::DaubHint;
        case AssistFeature::AutoDaub: return AssistFlowOwnerFeature::AutoDaub;
        case AssistFeature::MagicBallAutoArm: return AssistFlowOwnerFeature::MagicBall;
        default: return AssistFlowOwnerFeature::None;
    }
}

std::optional<AssistFeature> ToAssistFeature(AssistFlowOwnerFeature feature)
{
    for(auto one : AllAssistFeatures)
        if(feature != AssistFlowOwnerFeature::None && ToFlowOwnerFeature(one) == feature) return one;
    return {};
}

// ---- The store

void AssistStateStore::Load()
{
    for(auto feature : AllAssistFeatures) {
        auto& state = Get(feature);
        state = Read(PrefKey(feature), AssistFeatureState{.feature = feature});
        // The key decides which help this is, whatever number the record contains.
        state.feature = feature;
        // The raw text is searched because a missing field and a false one look the same once
        // read. The quotes keep longer names from matching. The next write drops the former names,
        // so a record is carried over only until then.
        if(PersistenceManager::GetString(PrefKey(feature), "").find("\"demoShown\"") != std::string::npos)
            CarryOver(Read(PrefKey(feature), FormerState()), state);
        Sanitize(state);
    }
    // This needs the translated and corrected record, so it follows the loop.
    RecoverExtraTime(Get(AssistFeature::ExtraTime));
    FlowOwner = Read(FlowOwnerPrefKey, AssistFlowOwnerState());
    FlowOwner.acquiredAtUnix = std::max<std::int64_t>(FlowOwner.acquiredAtUnix, 0);
    Onboarding = Read(OnboardingPrefKey, CompanionOnboardingState());
    // The time and reason mean nothing without a completed introduction and are dropped with it.
    if(!Onboarding.companionIntroCompleted) Onboarding = {};
}

void AssistStateStore::Write(AssistFeature feature)
{
    Sanitize(Get(feature));
    WriteRecord(PrefKey(feature), Get(feature));
}

void AssistStateStore::Save()
{
    for(auto feature : AllAssistFeatures) Write(feature);
    WriteRecord(FlowOwnerPrefKey, FlowOwner);
    // This comes last because its call to PersistenceManager::Save also covers the records written
    // above.
    SaveOnboarding();
}

void AssistStateStore::SaveFeature(AssistFeature feature)
{
    Write(feature);
    PersistenceManager::Save();
}

void AssistStateStore::SaveFlowOwner()
{
    WriteRecord(FlowOwnerPrefKey, FlowOwner);
    PersistenceManager::Save();
}

void AssistStateStore::SaveOnboarding()
{
    WriteRecord(OnboardingPrefKey, Onboarding);
    PersistenceManager::Save();
}

// ---- The turn

bool AssistStateStore::Owns(AssistFeature feature) const
{
    // Extra time maps to None, so without the first check it would seem to have the turn whenever
    // nobody has it.
    return FlowOwner.ownerFeature != AssistFlowOwnerFeature::None && FlowOwner.ownerFeature == ToFlowOwnerFeature(feature);
}

bool AssistStateStore::OwnsTrial(AssistFeature feature) const
{
    return Owns(feature) && (FlowOwner.ownerPhase == AssistFlowOwnerPhase::TrialActive || FlowOwner.ownerPhase == AssistFlowOwnerPhase::TrialStatus);
}

void AssistStateStore::GiveTurn(AssistFeature feature, AssistFlowOwnerPhase phase, const std::string& variant, const std::string& reason)
{
    // Help that already has the turn keeps its starting time, so a change of phase doesn't make
    // the turn look new.
    auto since = Owns(feature) ? FlowOwner.acquiredAtUnix : TimeManager::UnixTime();
    FlowOwner = {ToFlowOwnerFeature(feature), phase, variant, reason, since};
    SaveFlowOwner();
}

void AssistStateStore::ReleaseTurn()
{
    FlowOwner = {};
    SaveFlowOwner();
}

}
