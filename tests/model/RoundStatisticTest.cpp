#include "model/RoundStatistic.h"
#include "round/RoundEvents.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

struct RoundStatisticTest : Profile {
    std::vector<std::vector<int>> Cards() const { return {{5, 17, 33, 0}, {5, 18, 0}}; }

    RoundEvents round;
    RoundStatistic watched{round, *player, Cards(), PatternsMode::Standard, true};
};

}

TEST_F(RoundStatisticTest, MeasuresDaubs)
{
    round.NumberWasCalled(5);
    Pass(1.5);
    round.CalledNumberWasMarked(0, 5);
    Pass(.5);
    round.CalledNumberWasMarked(1, 5);
    EXPECT_NEAR(watched.MarkNumberDelays()[0].Value, 1.5, .001);
    EXPECT_NEAR(watched.MarkNumberDelays()[1].Value, 2, .001);

    round.NumberWasCalled(17);
    round.NumberWasCalled(18);
    EXPECT_EQ(watched.GetNumbersMissedRate(), (MiddleValue{4, .5}));

    round.NotCalledNumberWasMarked(0, 33);
    Pass(1);
    round.NumberWasUnmarked(0, 33);
    EXPECT_NEAR(watched.FixUncalledNumberDelay().Value, 1, .001);
    EXPECT_EQ(watched.GetMarkUncalledNumberRate(), (MiddleValue{2, 0}));
    round.NotCalledNumberWasMarked(0, 33);
    round.CardBlocked(0);
    round.NumberWasUnmarked(0, 33); // too late, because this daub has caused the false claim
    EXPECT_EQ(watched.GetMarkUncalledNumberRate().Count, 3);

    round.NumberWasCalled(33); // while the card is blocked: neither missed nor daubed
    EXPECT_EQ(watched.GetNumbersMissedRate().Count, 4);
    round.CalledNumberWasMarked(0, 99); // the card doesn't have this number
}

TEST_F(RoundStatisticTest, MeasuresBingosAndPowerUps)
{
    Pass(10);
    round.BingoIsReady(0);
    round.BingoIsReady(1);
    Pass(2);
    round.BingoIsReady(0);
    round.CardBlocked(0);
    round.CardUnblocked(0);
    Pass(1);
    round.CardBingo(0, 1);
    EXPECT_NEAR(watched.ClaimBingoDelay().Value, 3, .001);
    EXPECT_EQ(watched.GetMissedBingoRate(), (MiddleValue{2, .5}));
    EXPECT_EQ(watched.GetBingoCombinationDefinitionError(), (MiddleValue{2, .5}));

    round.PowerUpIsReady();
    Pass(4);
    round.PowerUpWasUsed(PowerUpType::WildCell);
    EXPECT_NEAR(watched.BoosterActivationDelay().Value, 4, .001);
    player->AddPowerups(3, PowerUpType::WildCell, "x", false);
    player->RemoveUsedPowerUp(PowerUpType::WildCell);
    EXPECT_EQ(watched.BoostersPurchasedInRound(), 3);
}

TEST_F(RoundStatisticTest, RoundsAddUpInTheStatistic)
{
    auto& statistic = player->Statistic();
    statistic.Set(&PlayerStatistic::CardsPlayed, 38); // from a version that didn't count rounds yet
    player->CoinsBought(50, true);
    statistic.AddRoundStatistic(&watched);
    EXPECT_EQ(statistic.CardsPlayed, 40);
    EXPECT_EQ(statistic.RoundsPlayed, 10);
    EXPECT_EQ(statistic.LastPlayRoundDay, 1);
    EXPECT_EQ(statistic.RoundsInCurrentDay, 0);
    EXPECT_EQ(statistic.BoughtCoinsForMoneyPerRound, (MiddleValue{1, 50}));
    EXPECT_EQ(statistic.BoughtCoinsForMoneyInCurrentRound, 0);
    EXPECT_EQ(statistic.LastRoomPlayRate, (MiddleValue{1, 1}));

    statistic.AddRoundStatistic(nullptr); // a round with its own rules is only counted
    EXPECT_EQ(statistic.CardsPerRound.Count, 1);
    EXPECT_EQ(statistic.RoundsPlayed, 11);
    Frames(1, 2 * 86400);
    statistic.AddRoundStatistic(&watched);
    EXPECT_EQ(statistic.RoundsPerDay, (MiddleValue{1, 1}));
    EXPECT_EQ(statistic.RoundsInCurrentDay, 0);
}
