#pragma once
#include "companion/assist/AssistConfig.h"

namespace bingo {

// What the owl has mentioned lately, so that it doesn't praise the same thing after each round.
struct IdleHistory {
    int roundSequence = 0;
    std::map<AssistFeature, int> lastMentionByFeature; // the round's number
};

struct PolicyContext {
    const RoundWindow& window; // with the round that has just ended
    AssistStateStore& state;
    const AssistPolicyConfig& config;
    const OfferFlowConfig& flow;
    const IdleHistory& idleHistory;
    bool daubHintUsedThisRound = false;
    std::int64_t nowUnix = 0, daubHintsUntil = 0, autoDaubsUntil = 0; // until when the player has bought help
};

// Chooses the one thing that the owl talks about after a round. The help that has the turn comes first. Then come, in this order, a
// throw that the player has just seen, running trials, and a new kind of help that this round has shown to be useful. Otherwise the
// owl has a friendly word.
class AssistPolicy {
public:
    static constexpr int IdleMentionCooldownRounds = 2, DaubHintRenewalTrialRounds = 2, DaubHintDeferredRenewalBridgeRoundLimit = 7;
    static constexpr int FirstDaubHintTrialRounds = 4, FirstMagicBallTrialRounds = 5; // the first trial is longer

    explicit AssistPolicy(const PolicyContext& context);
    using Decision = std::optional<OfferDecision>;
    Decision Decide(); // none: the help that has the turn has nothing to say

    static int ToPlayerFacingDaubHintTrialRounds(int rounds) { return rounds > 0 ? rounds + 1 : 0; } // the owl helps once more before it asks

private:
    // ---- Whose turn it is
    bool IsOwnerStillValid() const;
    Decision BuildOwnerDecision();
    void SyncDaubHintDeferredRenewal();
    void DeferDaubHintRenewal();
    void QueueDaubHintRenewalBehindMagicBall();

    // ---- The most important first
    Decision BuildMagicBallPending();
    Decision BuildDaubHintFollowUp();
    Decision BuildAutoDaubFollowUp();
    Decision BuildMagicBallFollowUp();
    Decision BuildDaubHintFresh();
    Decision BuildAutoDaubFresh();
    OfferDecision BuildIdle() const;

    OfferDecision Make(AssistFeature feature, OfferVariant variant, int rounds, const char* reason) const;
    OfferDecision MakeTrialStatus(AssistFeature feature, int roundsLeft, int granted, int baseline, const char* reason) const;
    OfferDecision MakePurchase(AssistFeature feature, const OfferFlowConfig::FlowSettings& settings, const char* trigger, const char* reason) const;
    CompanionEmotion ResolveDaubHintTrialEmotion() const;
    bool HasBoughtHints() const { return context.nowUnix < context.daubHintsUntil; }
    bool HasBoughtDaubs() const { return context.nowUnix < context.autoDaubsUntil; }
    bool IsRenewalDue() const { return hint.daubHintRenewalTrialPending && !hint.daubHintRenewalTrialOffered && hint.trialRoundsLeft <= 0; }
    bool IsAutoDaubBusy() const { return context.config.enableAutoDaub && (automatic.trialRoundsLeft > 0 || HasBoughtDaubs()); }

    const PolicyContext& context;
    AssistStateStore& state;
    AssistFeatureState &hint, &automatic, &magic;
    RoundSnapshot last;
};

}
