/*
 * Plays many rounds to check how the owl's offers follow one another: introduction, trial, status,
 * sale, rest and renewal. Most tests spend a first round on the introduction, then either play
 * towards a state or write it straight into the store, and compare the variant of the next result.
 * Others damage saved records, cut off a question by starting a new session, or take the store
 * away. What the tests share is the saved preferences and the store loaded from them, so the order
 * of the rounds matters.
 */
#include "companion/assist/AIAssistHintsManager.h"
#include "core/MathUtility.h"
#include "core/TagConfigProvider.h"
#include "monetization/ShopConfig.h"
#include "tests/support/PracticeShop.h"
#include "tests/companion/CompanionEvenings.h"

using namespace bingo;
using enum CompanionChoiceOutcome;
using enum AssistFeature;
using enum OfferVariant;

namespace {

struct CompanionEveningsTest : CompanionEvenings {
    // The practice store opens after the shipped settings have been read. Without a store a sale
    // has no price, and the owl then says nothing.
    CompanionEveningsTest()
    {
        LocalTagConfigProvider shipped(ReadShippedTagConfig());
        config.Get<ShopConfig>().Initialize(shipped);
        config.ApplicationConfig.Initialize(shipped);
        OpenPracticeStore();
    }
    // The answer is a function and not a value, so that a player who changes his mind can answer
    // differently each time he is asked.
    struct Kind { const char* name; CompanionChoiceOutcome (*answer)(); };
};

constexpr auto IsQuestion = [](const PromptResult& result) { return !result.quickReplies.empty(); };

// Over thousands of rounds: each offer comes, rests after a no, and ends. Nothing silences the owl for good, not even the
// end of the game in the middle of a question. The owl sells nothing that the player hasn't tried.
TEST_F(CompanionEveningsTest, EachOfferComesRestsAndEnds)
{
    const Kind kinds[]{
        {"takes all", [] { return Accepted; }},
        {"takes nothing", [] { return Declined; }},
        {"never answers", [] { return Timeout; }},
        {"changes his mind", [] { return CompanionChoiceOutcome(MathUtility::GetRandom(0, 2)); }},
    };
    constexpr int Rounds = 500, LongestSilence = 45;
    for(auto& kind : kinds) {
        // A kind of player begins with empty records, no balls and a new session, or he would
        // inherit the trials and rests of the one before.
        preferences.DeleteAll();
        player->SetMagicBalls(0);
        StartSession();
        std::map<std::pair<AssistFeature, OfferVariant>, int> offered;
        // Both features are entered from the start, so one that is never mentioned also fails the
        // check on silence, once 45 rounds have passed.
        std::map<AssistFeature, int> restUntil, lastHeardOf{{DaubHint, 0}, {MagicBallAutoArm, 0}};
        std::set<AssistFeature> tried;
        for(int i = 0; i < Rounds; ++i) {
            // The writer fails in rounds 96, 193, 290, 387 and 484.
            writer->fails = i % 97 == 96;
            auto said = PlayRound(MathUtility::GetRandom(0, 6), MathUtility::GetRandom(0, 2) > 0);
            writer->fails = false;
            service->SetModel(writer); // clears the pause that follows failures
            bool asks = said && IsQuestion(*said);
            // Idle talk doesn't count as hearing of a feature, even if it names one.
            if(said && said->offerFeature && said->offerVariant != Idle) lastHeardOf[*said->offerFeature] = i;
            if(asks) {
                auto feature = *said->offerFeature;
                ++offered[{feature, *said->offerVariant}];
                // A feature that was never refused has 0 here and passes. After a no in round 20
                // the next question about it may come in round 30 at the earliest.
                EXPECT_GE(i, restUntil[feature]) << kind.name << " is asked again too early, in round " << i;
                EXPECT_TRUE(said->offerVariant == TrialOffer || tried.contains(feature)) << "sold untried to a player who " << kind.name;
                if(i % 53 == 52) {
                    // The question stays unanswered, so neither a yes nor a rest is noted, and the
                    // checks below are skipped for this round.
                    StartSession(); // the game has been killed
                    continue;
                }
                auto outcome = kind.answer();
                Answer(*said, outcome);
                if(outcome == Accepted) tried.insert(feature);
                if(outcome == Declined) restUntil[feature] = i + 10;
            }
            EXPECT_FALSE(service->PendingOfferDecision) << kind.name;
            // While bought hints run, no offer is needed.
            if(TimeManager::UnixTime() < player->Purchases().DaubHintsTime) lastHeardOf[DaubHint] = i;
            for(auto [feature, when] : lastHeardOf)
                ASSERT_LT(i - when, LongestSilence) << kind.name << " hears no more of " << int(feature) << " since round " << when;
        }
        for(auto feature : {DaubHint, MagicBallAutoArm}) {
            EXPECT_GT((offered[{feature, TrialOffer}]), 0) << kind.name;
            // A sale appears exactly for those who once accepted a trial. The player who takes
            // nothing and the one who never answers must not see a single one.
            EXPECT_EQ((offered[{feature, PurchaseOffer}]) > 0, tried.contains(feature)) << kind.name;
        }
    }
    TakeComplaints(); // of the writer's failures
}

TEST_F(CompanionEveningsTest, IntroducesItselfBeforeItHelps)
{
    writer->fails = true;
    // The failed writer leaves the introduction unheard, so the next successful round has to bring
    // it, although nine missed numbers and a near miss would give cause for other offers.
    EXPECT_FALSE(PlayRound(9, true));
    writer->fails = false;
    TakeComplaints();
    auto first = PlayRound(9, true);
    ASSERT_TRUE(first && first->isCompanionFirstIntro) << "until it was heard";
    // A card was close in this round as well, but no ball flies before the owl has introduced
    // itself.
    EXPECT_TRUE(magicBall->Throws().empty());
    // With nothing missed, the thrown ball is what the owl has to talk about, and a trial of it
    // follows.
    auto second = PlayRound(0, true);
    EXPECT_EQ(magicBall->Throws().size(), 1u);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->offerFeature, MagicBallAutoArm);
    EXPECT_EQ(second->offerVariant, TrialOffer);
}

TEST_F(CompanionEveningsTest, AHintTrialHelpsARoundLongerAndThenAsks)
{
    PlayRound(0, false);
    // The round before went to the introduction. Five missed numbers now lead to the hint trial.
    auto offer = PlayRound(5, false);
    ASSERT_TRUE(offer && offer->offerFeature == DaubHint);
    Answer(*offer, Accepted);
    for(int i = 0; i < AssistPolicy::FirstDaubHintTrialRounds; ++i) {
        EXPECT_TRUE(store->OwnsTrial(DaubHint));
        EXPECT_EQ(PlayRound(1, false)->offerVariant, TrialStatus) << i;
    }
    // The trial keeps the turn after its counted rounds, and the sale comes at the end of the
    // following round, not with the last status.
    EXPECT_TRUE(store->OwnsTrial(DaubHint)) << "one more";
    auto sale = PlayRound(1, false);
    ASSERT_EQ(sale->offerVariant, PurchaseOffer);
    Answer(*sale, Declined);
    EXPECT_EQ(store->FlowOwner.ownerFeature, AssistFlowOwnerFeature::None);
    // The no has freed the turn, and even nine missed numbers bring idle talk instead of a new
    // trial.
    EXPECT_EQ(PlayRound(9, false)->offerVariant, Idle);
}

TEST_F(CompanionEveningsTest, AMissingStoreIsNoRefusal)
{
    PlayRound(0, false);
    // The trial has the turn with no rounds left, so a sale is due at the end of the next round.
    store->GiveTurn(DaubHint, AssistFlowOwnerPhase::TrialActive, "trial_active", "test");
    PaymentManager::Instance()->Owner().Destroy();
    Frames(1);
    world.Create("Payment")->Add<PaymentManager>();
    EXPECT_FALSE(PlayRound(1, false)) << "there is no price to tell";
    // Had the failure been booked as a no, the declined count or the cooldown would be above zero
    // and would hold back the sale.
    EXPECT_EQ(store->Get(DaubHint).purchaseDeclinedCount + store->Get(DaubHint).featureCooldownRounds, 0);
    PaymentManager::Instance()->Owner().Destroy();
    Frames(1);
    OpenPracticeStore();
    // The turn isn't given again. It has survived the failed round, and the same sale comes as
    // soon as there are prices.
    auto sale = PlayRound(1, false);
    ASSERT_TRUE(sale);
    EXPECT_EQ(sale->offerVariant, PurchaseOffer);
}

// During a cooldown, the owl speaks only of the rounds, and of a trial that has just ended.
TEST_F(CompanionEveningsTest, OffersNothingDuringACooldown)
{
    PlayRound(0, false);
    AIAssistHintsManager::StartCooldownSeconds(15 * 60); // three rounds
    EXPECT_EQ(PlayRound(9, false)->scenario, "PostRoundRecap");
    // This turn is the exception: the sale at the end of a trial comes although the cooldown is
    // still running.
    store->GiveTurn(DaubHint, AssistFlowOwnerPhase::TrialStatus, "trial_status", "test");
    auto sale = PlayRound(9, false);
    EXPECT_EQ(sale->offerVariant, PurchaseOffer);
    Answer(*sale, Timeout);
    store->ReleaseTurn();
    // This round ends exactly at the 900 seconds of the cooldown, 3 times 300, so its result isn't
    // checked. The round after it must bring the trial.
    PlayRound(9, false);
    EXPECT_EQ(PlayRound(9, false)->offerVariant, TrialOffer);
}

// Help for some rounds lasts that long, and longer if bought time or a trial covers it.
TEST_F(CompanionEveningsTest, HelpForWholeRoundsEndsWhenNothingCoversIt)
{
    auto lifecycle = New<AssistFSM>(store);
    // Counts the rounds in which the feature is active between start and finish. The clock stands
    // still meanwhile, so bought time doesn't run out however many rounds are played.
    auto playRounds = [&](AssistFeature feature, int rounds) {
        int active = 0;
        for(int i = 0; i < rounds; ++i) {
            lifecycle->OnRoundStarted();
            active += store->Get(feature).state == AssistLifecycle::Active;
            lifecycle->OnRoundFinished();
        }
        return active;
    };
    lifecycle->ArmFeature(DaubHint, 3);
    EXPECT_EQ(playRounds(DaubHint, 5), 3);
    EXPECT_EQ(store->Get(DaubHint).state, AssistLifecycle::Off);

    // Armed for no rounds at all, so the 600 bought seconds alone keep it active.
    lifecycle->ArmFeature(AutoDaub, 0);
    player->Purchases().AddAutoDaubs(600, TimeManager::UnixTime(), "test", false, false, true);
    EXPECT_EQ(playRounds(AutoDaub, 5), 5) << "bought time runs";

    // A running trial covers both rounds. A trial that has merely been offered covers none.
    for(auto phase : {AssistFlowOwnerPhase::TrialActive, AssistFlowOwnerPhase::TrialOfferPending}) {
        lifecycle->ArmFeature(MagicBallAutoArm, 0);
        store->GiveTurn(MagicBallAutoArm, phase, "", "test");
        EXPECT_EQ(playRounds(MagicBallAutoArm, 2), phase == AssistFlowOwnerPhase::TrialActive ? 2 : 0) << "the trial covers it";
    }

    // The cooldown outlasts a round and ends with its 60 seconds. The round after it finds the
    // feature off, not active again.
    store->Get(DaubHint).StartCooldownSeconds(60);
    playRounds(DaubHint, 1);
    EXPECT_EQ(store->Get(DaubHint).state, AssistLifecycle::Cooldown);
    clocks.Advance(60);
    EXPECT_EQ(playRounds(DaubHint, 1), 0);
    EXPECT_EQ(store->Get(DaubHint).state, AssistLifecycle::Off);
}

// A question that the end of the game has cut off counts as never asked. Before the owl has found its words, only the turn shows
// that there was a question.
TEST_F(CompanionEveningsTest, AQuestionThatTheEndOfTheGameCutsOffWasNeverAsked)
{
    constexpr auto Key = "ai_pending_offer_interrupt_v2";
    PlayRound(0, false); // the owl introduces itself
    EXPECT_TRUE(IsQuestion(*PlayRound(5, false)));
    EXPECT_EQ(PersistenceManager::GetString(Key, ""), "v2|DaubHint|TrialOfferPending|trial");
    // An answer removes the marker. If it stayed, the next start would take the question for one
    // that was cut off.
    Answer(listener->results.back(), Declined);
    EXPECT_FALSE(PersistenceManager::HasKey(Key));

    using Owner = AssistFlowOwnerFeature;
    // Without a marker, a pending trial offer loses the turn, while a pending sale and a trial
    // status keep it. A v2 marker for a sale brings the turn back even if the phase is None. The
    // v1 marker costs the turn, though the same phase without a marker keeps it. Whatever the
    // case, no marker is left afterwards.
    std::tuple<const char*, AssistFlowOwnerPhase, Owner> ends[] = {{"", AssistFlowOwnerPhase::PurchaseOfferPending, Owner::DaubHint},
        {"", AssistFlowOwnerPhase::TrialOfferPending, Owner::None}, {"", AssistFlowOwnerPhase::TrialStatus, Owner::DaubHint},
        {"v2|DaubHint|PurchaseOfferPending|purchase_offer", AssistFlowOwnerPhase::None, Owner::DaubHint},
        {"v1|DaubHint", AssistFlowOwnerPhase::TrialStatus, Owner::None}};
    for(auto [marker, phase, owner] : ends) {
        store->GiveTurn(DaubHint, phase, "", "test");
        if(*marker) PersistenceManager::SetString(Key, marker);
        StartSession();
        EXPECT_EQ(store->FlowOwner.ownerFeature, owner) << marker << int(phase);
        EXPECT_FALSE(PersistenceManager::HasKey(Key));
    }
}

// If one of the player's balls never lands, he gets it back, and its number can be called.
TEST_F(CompanionEveningsTest, AThrowThatFailsCostsNothing)
{
    PlayRound(0, false);
    player->SetMagicBalls(1);
    // This is the player's leave for the owl to throw balls that he owns.
    store->MagicBall().magicBallPurchaseBalanceEnabled = true;
    PlayRound(0, true);
    ASSERT_EQ(magicBall->Throws().size(), 1u);
    int number = magicBall->Throws().front().number;
    EXPECT_EQ(player->MagicBalls(), 0);
    EXPECT_EQ(std::ranges::count(round->UncalledNumbers(), number), 0);
    // Undoes both effects of the throw: the balance goes from 0 back to 1, and the number returns
    // among those that can be called. The throw leaves the list, but the player's leave stays.
    magicBall->OnThrowFailed(0, number);
    EXPECT_EQ(player->MagicBalls(), 1);
    EXPECT_EQ(std::ranges::count(round->UncalledNumbers(), number), 1);
    EXPECT_TRUE(store->MagicBall().magicBallPurchaseBalanceEnabled);
    EXPECT_TRUE(magicBall->Throws().empty());
}

// Once the player has agreed, the owl may throw his balls, also new ones, until he accepts free ones instead.
TEST_F(CompanionEveningsTest, AnAgreementOutlastsTheBalls)
{
    PlayRound(0, false);
    auto& magic = store->MagicBall();
    magic.magicBallPurchaseBalanceEnabled = true;
    magic.lastDecision = "Yes";
    EXPECT_NE(PlayRound(0, false)->offerVariant, TrialOffer) << "the owl has thrown none that was bought";
    magic.magicBallPurchaseBalanceEnabled = false;
    magic.magicBallRenewalTrialPending = true;
    // Leave is switched off and a renewal is pending, but with balls in hand the owl throws
    // instead of asking, and 2 becomes 1.
    player->SetMagicBalls(2);
    EXPECT_NE(PlayRound(0, true)->offerVariant, TrialOffer) << "he has new balls before he was asked";
    EXPECT_EQ(player->MagicBalls(), 1);
    magic.magicBallRenewalTrialPending = true;
    // One ball is left, and any balance above zero makes the renewal pointless.
    magicBall->SyncMagicBallRenewalPendingFromBalance();
    EXPECT_FALSE(magic.magicBallRenewalTrialPending) << "he has got them in the round that took the last one";
    player->SetMagicBalls(0);
    // The no has to come first: it leaves the agreement in place, which the second pass expects
    // before the yes ends it. The fields are set anew in both passes to make a renewal due with no
    // balls left.
    for(auto answer : {Declined, Accepted}) {
        magic.magicBallPurchaseUsed = true;
        magic.lastDecision = "Yes";
        auto renewal = PlayRound(0, false);
        ASSERT_EQ(renewal->offerVariant, TrialOffer);
        EXPECT_TRUE(magic.magicBallPurchaseBalanceEnabled);
        Answer(*renewal, answer);
        EXPECT_EQ(magic.magicBallPurchaseBalanceEnabled, answer == Declined);
    }
}

// Without new words for its throws, the owl uses the old ones again.
TEST_F(CompanionEveningsTest, ThrowsOnWhenTheWriterHasNothingNew)
{
    PlayRound(0, false);
    player->SetMagicBalls(9);
    store->MagicBall().magicBallPurchaseBalanceEnabled = true;
    writer->fails = true;
    // Nine balls are enough for six throws, so a missing throw can't be blamed on the balance.
    for(int i = 0; i < 6; ++i) {
        PlayRound(0, true);
        EXPECT_EQ(magicBall->Throws().size(), 1u) << i;
    }
    TakeComplaints();
}

// ---- The store

TEST_F(CompanionEveningsTest, RecordsBeginAnewWhenDamagedAndKeepWhatAnEarlierGameGave)
{
    PersistenceManager::SetString("assist_state_v2_1", "nonsense");
    // Kept as stored, -3 and 5 would add up to 2. The check below wants zero.
    PersistenceManager::SetString("assist_state_v2_0", R"({"trialRoundsLeft": -3, "daubHintDeferredRenewalRoundsLeft": 5})");
    PersistenceManager::SetString("assist_state_v2_2", R"({"demoShown": true, "trialRoundsLeft": 2})");
    PersistenceManager::SetString("assist_state_v2_3", R"({"extraTimeDemoShown": true, "extraTimePendingPurchaseOffer": true, "extraTimeLastTrialRecoveryPending": true, "lastDecision": "Yes"})");
    PersistenceManager::SetString("assist_onboarding_v1", R"({"companionIntroCompletedAtUnix": 7})");
    AssistStateStore loaded;
    EXPECT_EQ(loaded.Get(AutoDaub).lastDecision, "None");
    EXPECT_EQ(loaded.Get(DaubHint).trialRoundsLeft + loaded.Get(DaubHint).daubHintDeferredRenewalRoundsLeft, 0);
    EXPECT_EQ(loaded.MagicBall().magicBallTrialLeft, 2);
    EXPECT_EQ(loaded.MagicBall().trialRoundsLeft, 0) << "it would keep the owl from throwing";
    EXPECT_EQ(loaded.Get(ExtraTime).trialRoundsLeft, 1) << "the last free one comes back";
    EXPECT_EQ(loaded.Onboarding.companionIntroCompletedAtUnix, 0);
    // A second load must find the same two rounds, so the count that moved to its new field has to
    // survive saving.
    loaded.Save();
    AssistStateStore again;
    EXPECT_EQ(again.MagicBall().magicBallTrialLeft, 2);
}

}
