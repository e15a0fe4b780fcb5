/*
 * Covers how the owl's help moves from a free demo through trial to purchase, how energy refills,
 * and how nearly finished lines are found. Help runs in a cycle: HelpWith names the mode, CountUse
 * records the help, EndRound closes the round, and a pending offer then holds back help until
 * Answer. The progress outlives the object, as energy does, so some tests build a new one in the
 * middle.
 */
#include "companion/AssistPolicy.h"
#include "companion/NearBingoDetector.h"
#include "core/ApplicationConfig.h"
#include "tests/support/Stage.h"

using namespace bingo;
using Mode = CompanionAssist::Mode;
using Offer = CompanionAssist::Offer;

namespace {

struct CompanionAssistTest : Stage {
    // The balance handed to EndRound drops by one just for a purchase round, because the
    // comparison counts as 1: 9 owned ends as 8, while a demo with 5 ends with 5.
    Mode HelpInRound(std::int64_t owned) // and he does help
    {
        auto mode = assist.HelpWith(owned);
        if(mode != Mode::None) assist.CountUse(mode);
        assist.EndRound(owned - (mode == Mode::Purchase));
        return mode;
    }
    // With these settings the tests expect two trial rounds after a yes and three rounds of rest
    // after a no.
    CompanionAssist assist{AssistFeature::MagicBallAutoArm, 2, 3};
};

TEST_F(CompanionAssistTest, BeginsWithAGiftAndTakesNothingUnasked)
{
    EXPECT_EQ(HelpInRound(5), Mode::Demo);
    EXPECT_EQ(HelpInRound(5), Mode::None) << "his question waits";
    ASSERT_EQ(assist.PendingOffer(), Offer::Trial);
    assist.Answer(true);
    EXPECT_EQ(HelpInRound(5), Mode::Trial);
    assist.EndRound(5); // a round without help costs no free one
    EXPECT_EQ(HelpInRound(5), Mode::Trial);
    ASSERT_EQ(assist.PendingOffer(), Offer::Purchase);
    EXPECT_EQ(HelpInRound(5), Mode::None);

    assist = {AssistFeature::MagicBallAutoArm, 2, 3}; // the game was closed in between
    ASSERT_EQ(assist.PendingOffer(), Offer::Purchase);
    assist.Answer(true);
    EXPECT_EQ(HelpInRound(9), Mode::Purchase);
    EXPECT_EQ(HelpInRound(8), Mode::Purchase);
    ASSERT_EQ(assist.PendingOffer(), Offer::Purchase) << "a yes is good for a few rounds";
    assist.Answer(true);
    // The balance runs 2, 1, 0 here. At zero the next offer is a trial again, not a purchase.
    EXPECT_EQ(HelpInRound(2), Mode::Purchase);
    EXPECT_EQ(HelpInRound(1), Mode::Purchase);
    EXPECT_EQ(assist.PendingOffer(), Offer::Trial) << "the player's own are used up: his are free again";
}

TEST_F(CompanionAssistTest, ANoGivesRestForSomeRounds)
{
    HelpInRound(0);
    assist.Answer(false);
    for(int i = 0; i < 3; ++i) EXPECT_EQ(HelpInRound(9), Mode::None);
    EXPECT_EQ(HelpInRound(9), Mode::Demo);
}

TEST_F(CompanionAssistTest, OneThingIsIntroducedAtATime)
{
    AssistPolicy policy({});
    // Extra time stays back even before the magic ball has been shown, and again while the
    // question about the ball waits. The no further down frees the way for its demo.
    EXPECT_EQ(policy.ExtraTimeMode(0), Mode::None);
    policy.MagicBall.CountUse(Mode::Demo);
    EXPECT_EQ(policy.Decide(), &policy.MagicBall);
    EXPECT_EQ(policy.ExtraTimeMode(0), Mode::None);
    policy.MagicBall.Answer(false);
    EXPECT_EQ(policy.Decide(), nullptr);
    EXPECT_EQ(policy.ExtraTimeMode(0), Mode::Demo);
}

TEST_F(CompanionAssistTest, EnergyComesBackWithTime)
{
    EconomyConfig config{.capSegments = 3, .tickMinutes = 10};
    EnergyState energy(config);
    EXPECT_EQ(energy.Current(), 3);
    EXPECT_TRUE(energy.TryCharge(2));
    // A charge that the balance can't cover takes nothing, so 3 - 2 = 1 stays.
    EXPECT_FALSE(energy.TryCharge(2));
    EXPECT_EQ(energy.Current(), 1);
    engine::clocks.Advance(15 * 60);
    // One segment takes ten minutes. After 15 minutes 1 has become 2 with five minutes over, and
    // another five complete the third. A new object reads the balance each time, so the remainder
    // must be stored with it.
    EXPECT_EQ(EnergyState(config).Current(), 2);
    engine::clocks.Advance(5 * 60);
    EXPECT_EQ(EnergyState(config).Current(), 3) << "the half of the second one had passed";
    engine::clocks.Advance(24 * 3600);
    EXPECT_EQ(EnergyState(config).Current(), 3);
}

// A column of the card, from the top: d daubed, c only called, w daubed but not called, . open.
CardData ColumnWith(const std::string& cells)
{
    CardData card;
    // Numbers run down the columns, so the first column holds 1 to 5 and its last two cells are 4
    // and 5. The other columns stay uncalled and can't come near a line.
    for(int i = 0; i < CardData::Side * CardData::Side; ++i) card.At({i / CardData::Side, i % CardData::Side}).number = i + 1;
    for(int y = 0; y < CardData::Side; ++y) {
        char cell = cells[std::size_t(y)];
        card.At({0, y}).numberWasCalled = cell == 'd' || cell == 'c';
        card.At({0, y}).clickedPosition = cell == 'd' || cell == 'w';
    }
    return card;
}

TEST(NearBingoDetector, SaysHowNearACardIs)
{
    struct Case { const char* column; int missing, uncalled; bool isTwoAway; };
    // Zero stands for no result. In "ddddc" the 5 is called but not daubed: the line still lacks
    // it, yet a magic ball has nothing to call. A wrong daub, as in "ddddw", spoils the line for
    // both checks.
    for(auto [column, missing, uncalled, isTwoAway] : {Case{"dddd.", 5, 5, false}, {"dddc.", 0, 0, false}, {"ddddc", 5, 0, false}, {"ddddw", 0, 0, false},
            {"ddddd", 0, 0, false}, {"ddd..", 0, 0, true}, {"dd...", 0, 0, false}, {"ddw..", 0, 0, false}}) {
        auto card = ColumnWith(column);
        auto& lines = BingoLine::GetClassicLines();
        EXPECT_EQ(NearBingoDetector::TryGetNearBingo(card, lines).value_or(0), missing) << column;
        EXPECT_EQ(NearBingoDetector::TryGetMagicBallNearBingo(card, lines).value_or(0), uncalled) << column;
        EXPECT_EQ(NearBingoDetector::HasMagicBallSynergy(card, lines, {4, 5}), isTwoAway) << column;
        // A single ball can't close a gap of two, so even "ddd.." gives no synergy here.
        EXPECT_FALSE(NearBingoDetector::HasMagicBallSynergy(card, lines, {5})) << column;
    }
}

}
