/*
 * Books what became of an offer in the feature's state and in the turn, which has one owner at a
 * time. TryAcquireOrAdvanceFlowOwner runs before the owl speaks. Afterwards either
 * ApplyOfferOutcome applies a yes or a no, or TakeBack undoes the question so that it can be asked
 * again. A stored marker bridges a restart: RememberPendingOffer writes it, ForgetPendingOffer
 * deletes it, and RecoverPendingOfferAfterSessionInterrupt hands the offer that it stands for to
 * TakeBack. Both ways of ending an offer save the feature's state before they touch the turn.
 */
#include "companion/assist/OfferOutcomes.h"
#include "companion/assist/AssistConfig.h"
#include "companion/assist/AssistPurchase.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "model/Player.h"

namespace bingo {

using enum AssistFeature;
using enum OfferVariant;
using Phase = AssistFlowOwnerPhase;

namespace {

constexpr auto PendingOfferInterruptKey = "ai_pending_offer_interrupt_v2";

// Clears the renewal fields as a group, so that no flag of an earlier renewal outlives it. Only
// isPending differs: true after a purchase or a question taken back, false once the renewal is
// accepted or declined.
void ResetDaubHintRenewal(AssistFeatureState& state, bool isPending)
{
    state.daubHintRenewalTrialPending = isPending;
    state.daubHintRenewalTrialOffered = state.daubHintRenewalBridgePending = state.daubHintDeferredRenewalAssist = false;
    state.daubHintDeferredRenewalRoundsLeft = 0;
}

// Sets the number of misses that the trial is later compared with. A count of 3 becomes the
// baseline itself; with 0 missed and 5 in the last round, the baseline is 5. The baseline must be
// read before last is cleared. Features other than these two have no comparison.
void BeginComparison(AssistFeatureState& state, int missed)
{
    auto begin = [missed](int& baseline, int& last, bool& isUsed) {
        baseline = missed > 0 ? missed : std::max(last, 0);
        last = 0;
        isUsed = false;
    };
    if(state.feature == DaubHint) begin(state.daubHintBaselineMissed, state.daubHintLastRoundMissed, state.daubHintComparisonUsed);
    if(state.feature == AutoDaub) begin(state.autoDaubBaselineMissed, state.autoDaubLastRoundMissed, state.autoDaubComparisonUsed);
}

// Recovery compares the stored text with that of a decision in which only feature and variant are
// set. Anything else of the offer that got into this text would keep the two from matching.
std::string MarkerOf(const OfferDecision& asked)
{
    return fmt::format("v2|{}|{}|{}", EnumName(ToFlowOwnerFeature(asked.feature)), EnumName(ResolveFlowOwnerPhase(asked.context.variant)),
        asked.VariantText());
}

int RestAfterDeclinedTrial(AssistFeature feature)
{
    auto config = OfferFlowConfig::GetOrLoad();
    return feature == DaubHint ? config.daubHint.featureCooldownRounds : feature == AutoDaub ? config.autoDaub.featureCooldownRounds : 0;
}

}

AssistFlowOwnerPhase ResolveFlowOwnerPhase(OfferVariant variant)
{
    switch(variant) {
        case TrialOffer: return Phase::TrialOfferPending;
        case TrialStatus: return Phase::TrialStatus;
        case PurchaseOffer: return Phase::PurchaseOfferPending;
        // An idle remark has no phase, and so it never takes the turn.
        default: return Phase::None;
    }
}

// ---- The turn

void OfferOutcomes::TryAcquireOrAdvanceFlowOwner(const OfferDecision& decision)
{
    auto phase = ResolveFlowOwnerPhase(decision.context.variant);
    bool isFree = store->FlowOwner.ownerFeature == AssistFlowOwnerFeature::None;
    // A feature may take a free turn or move its own turn to the next phase, but it can't take the
    // turn from another feature.
    if(phase != Phase::None && ToFlowOwnerFeature(decision.feature) != AssistFlowOwnerFeature::None && (isFree || store->Owns(decision.feature)))
        store->GiveTurn(decision.feature, phase, decision.VariantText(), decision.reason);
}

// A trial keeps the turn until the question after it is answered. All else gives up the turn.
void OfferOutcomes::FinalizeFlowOwnerAfterOutcome(const OfferDecision& decision, bool isAccepted)
{
    auto variant = decision.context.variant;
    // News about a running trial isn't the end of it, so the turn stays as it is.
    if(!store->Owns(decision.feature) || variant == TrialStatus) return;
    if(variant == TrialOffer && isAccepted) store->GiveTurn(decision.feature, Phase::TrialActive, "trial_active", "outcome_trial_accept");
    else store->ReleaseTurn();
}

// ---- A yes or a no

void OfferOutcomes::ApplyOfferOutcome(const OfferDecision& decision, bool isAccepted)
{
    auto& state = store->Get(decision.feature);
    state.lastOfferUnix = TimeManager::UnixTime();
    state.lastPurchaseSku = decision.context.sku;
    state.lastDecision = isAccepted ? "Yes" : "No";
    auto variant = decision.context.variant;
    // Magic balls count their trial in fields of their own, so they skip the arming and the round
    // counts below.
    if(decision.feature == MagicBallAutoArm) ApplyMagicBallOutcome(decision, isAccepted, state);
    else if(!isAccepted) Decline(decision, state);
    else {
        state.lastTriggerUnix = state.lastOfferUnix;
        state.prepaidSegments = 0;
        state.state = AssistLifecycle::Armed;
        if(variant == TrialOffer) AcceptTrial(decision, state);
        if(variant == PurchaseOffer) AcceptPurchase(decision, state);
    }
    store->SaveFeature(decision.feature);
    FinalizeFlowOwnerAfterOutcome(decision, isAccepted);
}

void OfferOutcomes::AcceptTrial(const OfferDecision& decision, AssistFeatureState& state)
{
    // A trial has a minimum length whatever the offer says: 0 rounds become 1 for extra time and 2
    // for the others, while 3 stay 3. ArmFeature gets this corrected number.
    state.trialRoundsLeft = std::max(decision.rounds, decision.feature == ExtraTime ? 1 : 2);
    BeginComparison(state, decision.context.missedNumbers);
    if(decision.feature == DaubHint && decision.context.isRenewal) ResetDaubHintRenewal(state, false);
    lifecycle->ArmFeature(decision.feature, state.trialRoundsLeft);
}

// The shop has given the pack already. Only automatic daubing is added here, because the packs that it is sold with don't contain it.
void OfferOutcomes::AcceptPurchase(const OfferDecision& decision, AssistFeatureState& state)
{
    state.trialRoundsLeft = 0;
    state.lastExpiryWarningUnix = 0;
    if(decision.feature == DaubHint) ResetDaubHintRenewal(state, true);
    // A pack that lists AutoDaubs has already given them, and adding them here would grant them
    // twice.
    if(decision.feature != AutoDaub || (decision.purchase && decision.purchase->Reward.contains("AutoDaubs"))) return;
    if(auto info = TryGetAssistPurchaseInfo(AutoDaub, OfferFlowConfig::GetOrLoad().autoDaub.purchaseSku))
        Player::Instance()->Purchases().AddAutoDaubs(int(info->seconds), TimeManager::UnixTime(), "ai_auto_daub_purchase", false, false, true);
}

void OfferOutcomes::Decline(const OfferDecision& decision, AssistFeatureState& state)
{
    if(decision.context.variant == PurchaseOffer) {
        ++state.purchaseDeclinedCount;
        // After a declined purchase the offer itself sets the length of the rest; after a declined
        // trial the configuration does.
        state.Rest(decision.rounds);
    }
    if(decision.context.variant != TrialOffer) return;
    state.trialRoundsLeft = 0;
    state.Rest(RestAfterDeclinedTrial(decision.feature));
    // A no to a renewal ends it. A no to a first trial leaves the renewal fields alone.
    if(decision.feature == DaubHint && (decision.context.isRenewal || state.daubHintRenewalTrialOffered)) ResetDaubHintRenewal(state, false);
    state.daubHintBaselineMissed = state.daubHintLastRoundMissed = state.autoDaubBaselineMissed = state.autoDaubLastRoundMissed = 0;
    state.daubHintComparisonUsed = state.autoDaubComparisonUsed = false;
}

void OfferOutcomes::ApplyMagicBallOutcome(const OfferDecision& decision, bool isAccepted, AssistFeatureState& state)
{
    auto settings = OfferFlowConfig::GetOrLoad().magicBalls;
    auto variant = decision.context.variant;
    if(variant != TrialOffer && variant != PurchaseOffer) return;
    state.magicBallRenewalTrialPending = state.magicBallPendingTrialOffer = state.magicBallPendingPurchaseOffer = false;
    state.magicBallPurchaseLeft = 0;
    // If the offer names no rounds, the configured number counts, and at least one round is given:
    // 0 and 3 make 3, 0 and 0 make 1. A no, or any answer to a purchase offer, sets the trial to
    // 0.
    state.magicBallTrialLeft = variant == TrialOffer && isAccepted ? std::max(decision.rounds > 0 ? decision.rounds : settings.trialRounds, 1) : 0;
    // The answer to a purchase offer decides whether the player's own balls may be used. A
    // declined trial leaves that permission unchanged.
    if(variant == PurchaseOffer) state.magicBallPurchaseBalanceEnabled = isAccepted;
    else if(isAccepted) state.magicBallPurchaseBalanceEnabled = false; // the trial promises free balls
    if(!isAccepted) return state.Rest(settings.featureCooldownRounds);
    state.featureCooldownRounds = state.magicBallPendingNearMiss = 0;
    if(variant == PurchaseOffer) state.magicBallPurchaseUsed = state.magicBallPurchaseDepletedNotified = false;
}

// ---- No answer

void OfferOutcomes::TakeBack(const OfferDecision& decision)
{
    auto& state = store->Get(decision.feature);
    auto variant = decision.context.variant;
    bool wantsAnswer = decision.context.IsQuestion();
    bool asksAgain = decision.feature == DaubHint && variant == PurchaseOffer; // the owl helps for free until then
    if(asksAgain) state.trialRoundsLeft = 0;
    // Both flags together mean that a renewal was asked about but not settled.
    if(decision.feature == DaubHint && variant == TrialOffer && state.daubHintRenewalTrialPending && state.daubHintRenewalTrialOffered) {
        ResetDaubHintRenewal(state, true);
        // This has to follow the reset, which clears the flag.
        state.daubHintRenewalBridgePending = decision.context.isRenewal; // the owl helps for a round before it asks again
    }
    if(decision.feature == MagicBallAutoArm && wantsAnswer) {
        // An unanswered purchase question leaves at least one free round: 0 becomes 1, and 2 stays
        // 2.
        if(variant == PurchaseOffer) state.magicBallTrialLeft = std::max(state.magicBallTrialLeft, 1);
        state.magicBallPendingTrialOffer = state.magicBallPendingPurchaseOffer = false;
        state.magicBallRenewalTrialPending |= decision.context.isRenewal;
    }
    store->SaveFeature(decision.feature);
    // The hint trial gets its turn back in the active phase, so the purchase question can follow
    // again. A remark that needs no answer leaves the turn alone, except for magic balls.
    if(asksAgain) store->GiveTurn(DaubHint, Phase::TrialActive, "trial_active", "recover_purchase_offer");
    else if(wantsAnswer || decision.feature == MagicBallAutoArm) store->ReleaseTurnOf(decision.feature);
}

// ---- The game was closed before the player answered

void OfferOutcomes::RememberPendingOffer(const OfferDecision& decision)
{
    // Saved at once, because the game may be closed at any moment while the question is open.
    PersistenceManager::SetString(PendingOfferInterruptKey, MarkerOf(decision));
    PersistenceManager::Save();
}

void OfferOutcomes::ForgetPendingOffer()
{
    if(!PersistenceManager::HasKey(PendingOfferInterruptKey)) return;
    PersistenceManager::DeleteKey(PendingOfferInterruptKey);
    PersistenceManager::Save();
}

// If the question was still being written, there is no marker. Then the turn tells what it was about.
void OfferOutcomes::RecoverPendingOfferAfterSessionInterrupt()
{
    // Read before it is deleted. Deleting it first also means that one question isn't taken back
    // at two starts.
    auto marker = PersistenceManager::GetString(PendingOfferInterruptKey, "");
    ForgetPendingOffer();
    for(auto feature : AllAssistFeatures)
        for(auto variant : {TrialOffer, PurchaseOffer}) {
            OfferDecision asked{.feature = feature};
            asked.context.variant = variant;
            // Only the two phases that wait for an answer can match. A turn in TrialActive matches
            // neither, so a running trial survives a restart.
            bool hadTurn = store->Owns(feature) && store->FlowOwner.ownerPhase == ResolveFlowOwnerPhase(variant);
            if(marker.empty() ? hadTurn : marker == MarkerOf(asked)) return TakeBack(asked);
        }
    if(!marker.empty()) store->ReleaseTurn(); // an unknown marker
}

}
