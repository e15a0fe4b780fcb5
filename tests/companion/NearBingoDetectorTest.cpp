/*
 * Checks how energy is spent and refilled, and how close a card is to a bingo. The energy tests
 * move engine::clocks and make new EnergyState objects, which pick up what earlier ones kept. The
 * detector test marks one column of a card and asks three questions about it.
 */
#include "companion/EnergyState.h"
#include "companion/NearBingoDetector.h"
#include "companion/assist/AssistStateStore.h"
#include "core/PersistenceManager.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

struct EnergyStateTest : Stage {};

TEST_F(EnergyStateTest, EnergyComesBackWithTime)
{
    EconomyConfig config{.capSegments = 3, .tickMinutes = 10};
    EnergyState energy(config);
    EXPECT_EQ(energy.Current(), 3);
    EXPECT_TRUE(energy.TryCharge(2, "test"));
    EXPECT_FALSE(energy.TryCharge(2, "test"));
    EXPECT_EQ(energy.Current(), 1);
    engine::clocks.Advance(15 * 60);
    // Fifteen minutes hold one full tick of 10, so 1 becomes 2. The other 5 minutes have to be
    // kept, or the next 5 would not complete the second tick.
    EXPECT_EQ(EnergyState(config).Current(), 2);
    engine::clocks.Advance(5 * 60);
    EXPECT_EQ(EnergyState(config).Current(), 3) << "the half of the second one had passed";
    engine::clocks.Advance(24 * 3600);
    EXPECT_EQ(EnergyState(config).Current(), 3);
    // Takes all the energy, so the 3 after the clock goes back must be a refill and not a
    // leftover.
    EXPECT_TRUE(EnergyState(config).TryCharge(3, "test"));
    engine::clocks.Advance(-24 * 3600);
    EXPECT_EQ(EnergyState(config).Current(), 3) << "the clock had been ahead";
}

TEST_F(EnergyStateTest, WhatAnEarlierGameKeptHoldsOn)
{
    PersistenceManager::SetInt("econ_energy_cap", 4);
    PersistenceManager::SetInt("econ_energy_current", 9);
    // The kept 9 is cut to the kept cap of 4. The old cap key is gone after this first read, yet
    // the next object still has the cap.
    EXPECT_EQ(EnergyState().Current(), 4);
    EXPECT_FALSE(PersistenceManager::HasKey("econ_energy_cap"));
    EXPECT_EQ(EnergyState().Cap(), 4);
}

// A tap on the owl is paid with the energy that is left.
TEST_F(EnergyStateTest, AHelpIsPaidForBeforeItBegins)
{
    EnergyState energy({.capSegments = 3, .tickMinutes = 10});
    EXPECT_FALSE(energy.TryPrepayEnergy(AssistFeature::DaubHint, 0));
    EXPECT_TRUE(energy.TryPrepayEnergy(AssistFeature::DaubHint, 2));
    EXPECT_FALSE(energy.TryPrepayEnergy(AssistFeature::MagicBallAutoArm, 2, "throw"));
    EXPECT_EQ(energy.Current(), 1);
}

// A column of the card, from the top: d daubed, c only called, w daubed but not called, . open.
CardData ColumnWith(const std::string& cells)
{
    CardData card;
    // Numbers run down the columns, so the first column holds 1 to 5 and its bottom square is 5.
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
    // The card's numbers start at 1, so 0 can stand for no result. With ddddc the player only has
    // to daub 5, so no Magic Ball is needed; with ddddw the wrong daub rules the line out. Two
    // away means that both open squares are uncalled, and the candidate numbers must cover 4 and
    // 5: with 5 alone there is no result.
    for(auto [column, missing, uncalled, isTwoAway] : {Case{"dddd.", 5, 5, false}, {"dddc.", 0, 0, false}, {"ddddc", 5, 0, false},
        {"ddddw", 0, 0, false},
            {"ddddd", 0, 0, false}, {"ddd..", 0, 0, true}, {"dd...", 0, 0, false}, {"ddw..", 0, 0, false}}) {
        auto card = ColumnWith(column);
        auto& lines = BingoLine::GetClassicLines();
        EXPECT_EQ(NearBingoDetector::TryGetNearBingo(card, lines).value_or(0), missing) << column;
        EXPECT_EQ(NearBingoDetector::TryGetMagicBallNearBingo(card, lines).value_or(0), uncalled) << column;
        EXPECT_EQ(NearBingoDetector::TryGetTwoAwayMagicBallSynergyCandidate(card, lines, {4, 5}, 0).has_value(), isTwoAway) << column;
        EXPECT_FALSE(NearBingoDetector::TryGetTwoAwayMagicBallSynergyCandidate(card, lines, {5}, 0)) << column;
    }
}

}
