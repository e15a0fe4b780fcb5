/*
 * Picks what the owl talks about after a round by running a chain of builders, each of which
 * returns a decision or nothing. Decide first settles who has the turn: a valid owner answers
 * alone, and the whole chain runs only when nobody has the turn. Choosing isn't free of side
 * effects, as the builders stamp offer times and set renewal flags right in the store's records.
 * Of these changes only the release of a turn is saved here; the rest stays in memory until the
 * store is told to save it.
 */
#include "companion/assist/AssistPolicy.h"
#include "companion/language/CompanionAnalytics.h"

namespace bingo {

using enum AssistFeature;
using enum OfferVariant;
using Phase = AssistFlowOwnerPhase;

// The three kinds of help are references into the store, while the last round is a copy. The
// context is kept by reference, so it must outlive the policy.
AssistPolicy::AssistPolicy(const PolicyContext& context)
    : context(context), state(context.state), hint(state.Get(DaubHint)), automatic(state.Get(AutoDaub)), magic(state.MagicBall()),
    last(context.window.GetLast()) {}

AssistPolicy::Decision AssistPolicy::Decide()
{
    // This has to run while the owner is still known. After ReleaseTurn below, it would find no
    // owner and end a deferral that has just been valid.
    SyncDaubHintDeferredRenewal();
    if(state.FlowOwner.ownerFeature != AssistFlowOwnerFeature::None) {
        if(IsOwnerStillValid()) return BuildOwnerDecision();
        state.ReleaseTurn();
    }
    // The first builder with an answer wins and the later ones don't run, so their offer times
    // stay untouched. The order also settles ties: with a high threshold of 3 and 8 missed
    // numbers, both fresh offers could apply, and hints are offered before automatic daubing.
    for(auto build : {&AssistPolicy::BuildMagicBallPending, &AssistPolicy::BuildDaubHintFollowUp, &AssistPolicy::BuildAutoDaubFollowUp,
            &AssistPolicy::BuildMagicBallFollowUp, &AssistPolicy::BuildDaubHintFresh, &AssistPolicy::BuildAutoDaubFresh})
        if(auto decision = (this->*build)()) return decision;
    return BuildIdle();
}

// ---- Whose turn it is

// Help that can't lead to anything any more must lose its turn, or all other help would stay silent for good.
bool AssistPolicy::IsOwnerStillValid() const
{
    bool hasRenewal = hint.daubHintRenewalTrialPending || hint.daubHintRenewalTrialOffered || hint.daubHintRenewalBridgePending
        || hint.daubHintDeferredRenewalAssist;
    switch(state.FlowOwner.ownerFeature) {
        case AssistFlowOwnerFeature::MagicBall: return magic.HasWaitingMagicBallOffer() || magic.magicBallTrialLeft > 0;
        // Bought time ends this turn only when no trial runs. With trial rounds left the turn is
        // kept, yet BuildAutoDaubFollowUp stays silent during bought time, so Decide returns none.
        case AssistFlowOwnerFeature::AutoDaub: return context.config.enableAutoDaub && (automatic.trialRoundsLeft > 0 || !HasBoughtDaubs())
            && automatic.featureCooldownRounds <= 0;
        case AssistFlowOwnerFeature::DaubHint:
            if(hint.trialRoundsLeft <= 0 && !hasRenewal && HasBoughtHints()) return false; // the player has bought hints by himself
            return hint.featureCooldownRounds <= 0;
        default: return false;
    }
}

AssistPolicy::Decision AssistPolicy::BuildOwnerDecision()
{
    switch(state.FlowOwner.ownerFeature) {
        case AssistFlowOwnerFeature::DaubHint: return BuildDaubHintFollowUp();
        case AssistFlowOwnerFeature::AutoDaub: return BuildAutoDaubFollowUp();
        // Decide has already ruled out None, so this is the magic ball. Its waiting offers come
        // before the status of a running trial.
        default:
            if(auto decision = BuildMagicBallPending()) return decision;
            return BuildMagicBallFollowUp();
    }
}

// The player's bought hints are over, but another help has the turn. Until that one is done, the owl points out numbers for free.
void AssistPolicy::SyncDaubHintDeferredRenewal()
{
    auto owner = state.FlowOwner.ownerFeature;
    bool isBehind = owner == AssistFlowOwnerFeature::MagicBall || owner == AssistFlowOwnerFeature::AutoDaub;
    // Each of these ends the deferral: no other help has the turn, hints are bought again, or no
    // renewal is open. The count is cleared along with the flag, so that a later deferral starts
    // with its full rounds.
    if(!isBehind || HasBoughtHints() || !hint.daubHintRenewalTrialPending) {
        hint.daubHintDeferredRenewalAssist = false;
        hint.daubHintDeferredRenewalRoundsLeft = 0;
    }
    else if(!hint.daubHintDeferredRenewalAssist) DeferDaubHintRenewal();
}

void AssistPolicy::DeferDaubHintRenewal()
{
    hint.daubHintDeferredRenewalAssist = true;
    // Rounds are granted only when none are left, so repeated calls don't prolong a deferral. With
    // 3 left, another call leaves 3; with 0 left, it grants 7.
    if(hint.daubHintDeferredRenewalRoundsLeft <= 0) hint.daubHintDeferredRenewalRoundsLeft = DaubHintDeferredRenewalBridgeRoundLimit;
}

void AssistPolicy::QueueDaubHintRenewalBehindMagicBall()
{
    // Unlike SyncDaubHintDeferredRenewal, this needs no owner: a magic ball trial that waits to be
    // offered is enough. A waiting purchase offer doesn't count.
    bool isWaiting = magic.magicBallPendingTrialOffer || magic.magicBallRenewalTrialPending;
    if(isWaiting && !IsAutoDaubBusy() && IsRenewalDue() && !hint.daubHintRenewalBridgePending && !HasBoughtHints()) DeferDaubHintRenewal();
}

// ---- What a decision consists of

OfferDecision AssistPolicy::Make(AssistFeature feature, OfferVariant variant, int rounds, const char* reason) const
{
    OfferDecision decision{.feature = feature, .rounds = rounds, .reason = reason};
    decision.context.variant = variant;
    // Idle words keep the default feature and prompt format in their context. The feature passed
    // in is then found only in the decision itself.
    if(variant != Idle) {
        decision.context.feature = feature;
        decision.context.promptFormat = context.config.promptFormat;
    }
    decision.context.missedNumbers = std::max(last.missed, 0);
    return decision;
}

OfferDecision AssistPolicy::MakeTrialStatus(AssistFeature feature, int roundsLeft, int granted, int baseline, const char* reason) const
{
    auto decision = Make(feature, TrialStatus, roundsLeft, reason);
    decision.context.roundsLeft = roundsLeft;
    // A trial can be longer than the configured one, as first trials are. The total is therefore
    // raised to what is left: 4 rounds left of a configured 2 are reported as 4 of 4.
    decision.context.trialRounds = std::max(granted, roundsLeft);
    decision.context.baselineMissed = baseline;
    return decision;
}

OfferDecision AssistPolicy::MakePurchase(AssistFeature feature, const OfferFlowConfig::FlowSettings& settings, const char* trigger,
    const char* reason) const
{
    // For a purchase offer, the decision's rounds carry the configured rest and not a trial's
    // length. A negative setting counts as 0.
    auto decision = Make(feature, PurchaseOffer, std::max(settings.featureCooldownRounds, 0), reason);
    decision.context.trigger = trigger;
    decision.context.sku = settings.purchaseSku;
    return decision;
}

CompanionEmotion AssistPolicy::ResolveDaubHintTrialEmotion() const
{
    if(last.claimed <= 0) {
        if(last.missed >= std::max(context.config.missedVeryHighThreshold, 1)) return CompanionEmotion::Concern;
        return last.missed <= 0 ? CompanionEmotion::Neutral : CompanionEmotion::Reassure;
    }
    // The share of cards with a claim sets the mood: 3 of 4 gives 0.75 and Celebrate, 2 of 4
    // Encourage, 1 of 4 Reassure. Without active cards the bingo total is the divisor, at least 1,
    // so that nothing is divided by zero.
    auto won = float(last.claimed) / float(last.activeCards > 0 ? last.activeCards : std::max(last.bingoTotal, 1));
    return won >= 0.75f ? CompanionEmotion::Celebrate : won >= 0.5f ? CompanionEmotion::Encourage : CompanionEmotion::Reassure;
}

// ---- After a throw that the player has just seen, or after his last ball

AssistPolicy::Decision AssistPolicy::BuildMagicBallPending()
{
    int trialRounds = context.flow.magicBalls.trialRounds;
    if(magic.magicBallPendingTrialOffer || magic.magicBallRenewalTrialPending) {
        QueueDaubHintRenewalBehindMagicBall();
        bool isRenewal = magic.magicBallRenewalTrialPending;
        bool isFirst = !isRenewal && CompanionAnalytics::GetCurrentOfferShowIndexOrZero(MagicBallAutoArm, TrialOffer) == 0;
        // With 3 configured rounds, the first offer gives 5 and later ones 3; a setting of 0 still
        // gives 1. A renewal never counts as first, even if no offer has been shown yet.
        int rounds = std::max(trialRounds, isFirst ? FirstMagicBallTrialRounds : 1);
        auto decision = Make(MagicBallAutoArm, TrialOffer, rounds, isRenewal ? "magic_ball_renewal_trial" : "magic_ball_demo");
        decision.context.isRenewal = isRenewal;
        decision.context.trialRounds = rounds;
        return decision;
    }
    if(!magic.magicBallPendingPurchaseOffer) return {};
    magic.lastOfferUnix = context.nowUnix;
    return Make(MagicBallAutoArm, PurchaseOffer, 0, "magic_ball_reoffer");
}

// ---- Running trials, and the question that follows each

AssistPolicy::Decision AssistPolicy::BuildDaubHintFollowUp()
{
    if(HasBoughtHints() || hint.featureCooldownRounds > 0) return {};
    auto& settings = context.flow.daubHint;
    if(hint.trialRoundsLeft > 0) {
        hint.lastOfferUnix = context.nowUnix;
        auto decision = MakeTrialStatus(DaubHint, hint.trialRoundsLeft, settings.trialRounds,
            hint.daubHintComparisonUsed ? 0 : hint.daubHintBaselineMissed, "daub_hint_trial_status");
        decision.context.emotion = ResolveDaubHintTrialEmotion();
        return decision;
    }
    // The question after the trial is asked only by the help that has the turn. In Decide's chain
    // nobody has it, so there this builder can only report a running trial.
    if(!state.Owns(DaubHint) || settings.purchaseSku.empty()) return {};
    hint.lastOfferUnix = context.nowUnix;
    auto decision = MakePurchase(DaubHint, settings, "after_trial", "daub_hint_purchase_after_trial");
    decision.context.promptFormat = PromptFormat::Full; // this prompt has no brief form
    return decision;
}

AssistPolicy::Decision AssistPolicy::BuildAutoDaubFollowUp()
{
    if(!context.config.enableAutoDaub || HasBoughtDaubs() || automatic.featureCooldownRounds > 0) return {};
    auto& settings = context.flow.autoDaub;
    bool isRunning = automatic.trialRoundsLeft > 0;
    if(!isRunning && (!state.Owns(AutoDaub) || settings.purchaseSku.empty())) return {};
    automatic.lastOfferUnix = context.nowUnix;
    int baseline = automatic.autoDaubComparisonUsed ? 0 : automatic.autoDaubBaselineMissed;
    if(isRunning) return MakeTrialStatus(AutoDaub, automatic.trialRoundsLeft, settings.trialRounds, baseline, "auto_daub_trial_status");
    auto decision = MakePurchase(AutoDaub, settings, "after_trial", "auto_daub_purchase_after_trial");
    // The question gets the baseline even if the comparison was already used, unlike the status
    // above.
    decision.context.baselineMissed = automatic.autoDaubBaselineMissed;
    return decision;
}

AssistPolicy::Decision AssistPolicy::BuildMagicBallFollowUp()
{
    if(magic.HasWaitingMagicBallOffer() || magic.magicBallTrialLeft <= 0) return {};
    magic.lastOfferUnix = context.nowUnix;
    return MakeTrialStatus(MagicBallAutoArm, magic.magicBallTrialLeft, context.flow.magicBalls.trialRounds, 0, "magic_ball_trial_status");
}

// ---- Something new

AssistPolicy::Decision AssistPolicy::BuildDaubHintFresh()
{
    if(HasBoughtHints() || IsAutoDaubBusy()) return {};
    bool isRenewal = IsRenewalDue();
    if(isRenewal && (magic.magicBallPendingTrialOffer || magic.magicBallRenewalTrialPending)) {
        QueueDaubHintRenewalBehindMagicBall();
        return {};
    }
    if(magic.magicBallRenewalTrialPending || hint.daubHintRenewalBridgePending) return {};
    int rounds = DaubHintRenewalTrialRounds;
    if(isRenewal) {
        // IsRenewalDue is false from here on, so the renewal is offered once. It skips the checks
        // below for rest, misses and configuration, and has a fixed length of 2 rounds.
        hint.daubHintRenewalTrialOffered = true;
        hint.daubHintDeferredRenewalAssist = false;
        hint.daubHintDeferredRenewalRoundsLeft = 0;
    }
    else {
        int configured = context.flow.daubHint.trialRounds;
        if(hint.featureCooldownRounds > 0 || hint.trialRoundsLeft > 0 || configured <= 0) return {};
        // Reaching the threshold is enough: with a threshold of 3, 3 missed numbers lead to an
        // offer. A full win never does, however many were missed.
        if(last.IsFullWin() || last.missed < context.config.missedHighThreshold) return {};
        bool isFirst = CompanionAnalytics::GetCurrentOfferShowIndexOrZero(DaubHint, TrialOffer) == 0;
        rounds = std::max(configured, isFirst ? FirstDaubHintTrialRounds : 2);
    }
    hint.lastOfferUnix = context.nowUnix;
    auto decision = Make(DaubHint, TrialOffer, rounds, isRenewal ? "daub_hint_renewal_trial" : "daub_hint_trial");
    decision.context.isRenewal = isRenewal;
    // Only the number told to the player is one higher. A trial of 4 rounds is announced as 5,
    // while the decision's rounds stay at 4.
    decision.context.trialRounds = ToPlayerFacingDaubHintTrialRounds(rounds);
    decision.context.emotion = ResolveDaubHintTrialEmotion();
    return decision;
}

AssistPolicy::Decision AssistPolicy::BuildAutoDaubFresh()
{
    auto& settings = context.flow.autoDaub;
    if(!context.config.enableAutoDaub || HasBoughtDaubs() || automatic.featureCooldownRounds > 0 || automatic.trialRoundsLeft > 0) return {};
    if(automatic.lastOfferUnix > 0 && context.nowUnix - automatic.lastOfferUnix < settings.offerDelayRounds) return {};
    // The bar is twice the high threshold but at least 4: a threshold of 1 needs 4 missed numbers,
    // one of 3 needs 6.
    bool isSevere = last.missed >= std::max(4, 2 * context.config.missedHighThreshold);
    bool hasBoughtHints = HasBoughtHints() && settings.offerAfterDaubHintPurchase;
    bool hasDeclinedHints = hint.purchaseDeclinedCount > 0 && settings.offerAfterDaubHintDecline;
    if(settings.trialRounds >= 1 && (isSevere || hasBoughtHints || hasDeclinedHints)) {
        int rounds = std::max(settings.trialRounds, 2);
        automatic.lastOfferUnix = context.nowUnix;
        auto decision = Make(AutoDaub, TrialOffer, rounds, "auto_daub_trial");
        decision.context.trialRounds = rounds;
        return decision;
    }
    // Where trials are configured, automatic daubing is never offered for sale without one. A
    // declined hint purchase can lead to a trial above, but not to a direct sale here.
    if(settings.trialRounds >= 1 || settings.purchaseSku.empty() || !(isSevere || hasBoughtHints)) return {};
    automatic.lastOfferUnix = context.nowUnix;
    return isSevere ? MakePurchase(AutoDaub, settings, "missed_high", "auto_daub_purchase_severity")
        : MakePurchase(AutoDaub, settings, "after_hint_purchase", "auto_daub_purchase_after_hint");
}

// ---- A friendly word

OfferDecision AssistPolicy::BuildIdle() const
{
    using Kind = IdleStatusContract::Kind;
    auto& history = context.idleHistory;
    std::vector<IdleStatusContract::Item> items;
    auto praise = [&](AssistFeature feature) {
        auto mention = history.lastMentionByFeature.find(feature);
        // With a cooldown of 2, help mentioned in round 9 is left out in round 10 and may be
        // praised again in round 11. The history is only read here, so the caller has to record
        // what was mentioned.
        if(mention == history.lastMentionByFeature.end() || history.roundSequence - mention->second >= IdleMentionCooldownRounds)
            items.push_back({Kind::Praise, feature});
    };
    if(!last.throws.empty()) praise(MagicBallAutoArm);
    if(!IsAutoDaubBusy() && context.daubHintUsedThisRound) praise(DaubHint);
    if(last.claimed > 0) items.push_back({Kind::Status});
    items.push_back({Kind::Neutral});
    // The order of adding is the order of importance, since only the first two stay. Neutral is
    // added each time, so the list is never empty, and it drops out when two others were found.
    if(items.size() > 2) items.resize(2);

    auto primary = std::ranges::find_if(items, [](auto& item) { return item.feature.has_value(); });
    // Status and neutral items have no feature. If there is no praise, DaubHint merely fills the
    // field.
    auto decision = Make(primary == items.end() ? DaubHint : *primary->feature, Idle, 0, "idle_multi");
    decision.context.idle.items = items;
    decision.context.idle.variantSeed = history.roundSequence % 3;
    decision.context.baselineMissed = hint.daubHintComparisonUsed ? 0 : hint.daubHintBaselineMissed;
    return decision;
}

}
