#pragma once
#include "companion/assist/AssistConfig.h"

namespace bingo {

// What he has spoken of between the rounds, so that he doesn't praise the same thing each time.
struct IdleHistory {
    int roundSequence = 0;
    std::map<AssistFeature, int> lastMentionByFeature; // in which round
};

struct PolicyContext {
    const RoundWindow& window; // the newest is the round that has just ended
    AssistStateStore& state;
    const AssistPolicyConfig& config;
    const OfferFlowConfig& flow;
    const IdleHistory& idleHistory;
    bool daubHintUsedThisRound = false;
    std::int64_t nowUnix = 0, daubHintsUntil = 0, autoDaubsUntil = 0; // bought time
};

// Decides what the owl talks about after a round: one thing, about one kind of help. Who has the turn goes first, then a throw
// that the player has just seen, then trials that run, then something new, if the round has shown that it would help. Else he
// has a friendly word.
class AssistPolicy {
public:
    static constexpr int IdleMentionCooldownRounds = 2, DaubHintRenewalTrialRounds = 2, DaubHintDeferredRenewalBridgeRoundLimit = 7;
    static constexpr int FirstDaubHintTrialRounds = 4, FirstMagicBallTrialRounds = 5; // the first time he gives more

    explicit AssistPolicy(const PolicyContext& context);
    using Decision = std::optional<OfferDecision>;
    Decision Decide(); // none: who has the turn says nothing this time

    static int ToPlayerFacingDaubHintTrialRounds(int rounds) { return rounds > 0 ? rounds + 1 : 0; } // he helps once more, and then asks

private:
    // ---- Whose turn it is
    bool IsOwnerStillValid() const;
    Decision BuildOwnerDecision();
    void SyncDaubHintDeferredRenewal();
    void DeferDaubHintRenewal();
    void QueueDaubHintRenewalBehindMagicBall();

    // ---- From the most important on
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
