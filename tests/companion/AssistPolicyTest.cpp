/*
 * Checks which single subject the policy picks after a round, and how the window of recent rounds
 * adds up. A case writes its records into a fresh store, then Decide pushes the round into the
 * window and compares the reason of the decision with the expected one. The window belongs to the
 * fixture and isn't emptied between cases, so a later case is decided with the earlier rounds
 * still in it.
 */
#include "companion/assist/AssistPolicy.h"
#include "tests/support/Stage.h"

using namespace bingo;
using enum AssistFeature;
using Phase = AssistFlowOwnerPhase;

namespace {

struct AssistPolicyTest : Stage {
    // The clock stands at 1000, so hintsUntil of 2000 means that bought hints still run and 900
    // that they are over. An empty string means that the policy made no decision.
    std::string Decide(AssistStateStore& store, const RoundSnapshot& round, std::int64_t hintsUntil = 0)
    {
        window.Push(round);
        PolicyContext context{.window = window, .state = store, .config = config, .flow = flow, .idleHistory = history, .nowUnix = 1000,
            .daubHintsUntil = hintsUntil};
        auto decision = AssistPolicy(context).Decide();
        return decision ? decision->reason : "";
    }
    RoundWindow window{8};
    AssistPolicyConfig config;
    OfferFlowConfig flow;
    IdleHistory history;
};

TEST(RoundWindowTest, KnowsHowTheLastRoundsWent)
{
    RoundWindow window(8);
    EXPECT_FALSE(window.MissedHigh(1));
    // Ten rounds go into a window of eight, so those with 1 and 2 missed drop out and 3 + 4 + ...
    // + 10 = 52 remains. That is 6.5 a round, which lies between the two limits tested below.
    for(int missed = 1; missed <= 10; ++missed) window.Push({.missed = missed});
    EXPECT_EQ(window.GetLast().missed, 10);
    EXPECT_EQ(window.SumMissed(), 52) << "of the last eight";
    EXPECT_TRUE(window.MissedHigh(6));
    EXPECT_FALSE(window.MissedHigh(7));
}

// The records at the end of a round, and what the owl then talks about.
TEST_F(AssistPolicyTest, TalksOfTheMostImportantThing)
{
    struct Case {
        const char* what;
        std::function<void(AssistStateStore&)> set;
        RoundSnapshot round;
        std::int64_t hintsUntil;
        const char* reason;
    };
    // In the last of these as many cards won as were played, 2 of 2, and so even nine missed
    // numbers bring no hint offer.
    const RoundSnapshot poor{.missed = 3, .activeCards = 2}, fair{.missed = 1, .claimed = 1, .activeCards = 2},
        full{.missed = 9, .claimed = 2, .activeCards = 2};
    auto throws = [](auto& store) { store.MagicBall().magicBallPendingTrialOffer = true; };
    auto renews = [](auto& store) { store.Get(DaubHint).daubHintRenewalTrialPending = true; };
    const Case cases[]{
        {"nothing to mend", [](auto&) {}, fair, 0, "idle_multi"},
        {"many overlooked", [](auto&) {}, poor, 0, "daub_hint_trial"},
        {"many overlooked, all won", [](auto&) {}, full, 0, "idle_multi"},
        {"the player has bought hints", [](auto&) {}, poor, 2000, "idle_multi"},
        {"the player has said no", [](auto& store) { store.Get(DaubHint).featureCooldownRounds = 1; }, poor, 0, "idle_multi"},
        {"a ball was thrown", throws, poor, 0, "magic_ball_demo"},
        {"bought hints are over", renews, fair, 900, "daub_hint_renewal_trial"},
        {"both", [=](auto& store) { throws(store); renews(store); }, fair, 900, "magic_ball_demo"},
        {"a trial runs", [](auto& store) { store.Get(DaubHint).trialRoundsLeft = 2; }, poor, 0, "daub_hint_trial_status"},
        {"a trial is over", [](auto& store) { store.GiveTurn(DaubHint, Phase::TrialStatus, "", ""); }, fair, 0, "daub_hint_purchase_after_trial"},
        {"the trial has the turn, but the player bought hints meanwhile",
            [](auto& store) { store.GiveTurn(DaubHint, Phase::TrialActive, "", ""); }, fair, 2000, "idle_multi"},
        {"the trial rests while bought hints run",
            [](auto& store) { store.GiveTurn(DaubHint, Phase::TrialActive, "", ""); store.Get(DaubHint).trialRoundsLeft = 2; }, fair, 2000, ""},
        {"a turn from which nothing comes any more",
            [](auto& store) { store.GiveTurn(MagicBallAutoArm, Phase::TrialOfferPending, "", ""); }, poor, 0, "daub_hint_trial"},
        {"automatic daubing isn't offered", [](auto& store) {
            // Trial rounds are left and the feature has the turn, yet the result is the idle
            // reason and no trial status.
            store.GiveTurn(AutoDaub, Phase::TrialActive, "", "");
            store.Get(AutoDaub).trialRoundsLeft = 2;
        }, fair, 0, "idle_multi"},
    };
    for(auto& one : cases) {
        // Must come before the store is built, since a store reads its saved records then and
        // would take over those of the case before.
        engine::preferences.DeleteAll();
        AssistStateStore store;
        one.set(store);
        EXPECT_EQ(Decide(store, one.round, one.hintsUntil), one.reason) << one.what;
        // Deciding also writes to the store: the hint renewal that loses to the demo is marked as
        // deferred.
        if(one.what == std::string("both"))
            EXPECT_TRUE(store.Get(DaubHint).daubHintDeferredRenewalAssist) << "the owl gives hints until their trial has the turn";
    }
}

}
