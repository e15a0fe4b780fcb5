#include "companion/RoundCompanion.h"
#include "companion/NearBingoDetector.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/TimeManager.h"
#include "engine/Template.h"
#include "round/ClassicRound.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

struct RoundCompanionTest : Profile {
    RoundCompanionTest()
    {
        LocalTagConfigProvider shipped(ReadShippedTagConfig());
        config.BingoGameConfig.Initialize(shipped);
        config.PlayerConfig.InitBonusHints = 600;
        config.PlayerConfig.MinRoundsBeforeWelcomeHints = 1;
        GameContext::BingoConfig = Ref(&config);
        companion = Instantiate(Template<RoundCompanion>("companion/round"));
        owl = companion->Owner().Find("beside")->Get<AICompanionView>();
    }
    ~RoundCompanionTest() override { GameContext::BingoConfig = {}; }

    void BeginRound()
    {
        round = New<ClassicRound>(BingoRound::Setup{.game = config.BingoGameConfig, .room = config.RoomsConfig.GetConfigByIndex(XPMode::Classic, 0), .cards = 2,
            .powerups = {}, .others = {}, .player = std::make_shared<UserData>()}, *cards, *balls);
        companion->Watch(round);
        round->Begin();
    }
    bool IsAskedWithin(float seconds) // by a player who daubs nothing
    {
        for(; seconds > 0 && !owl->IsAsking(); seconds -= 0.1f) {
            round->Update(0.1f);
            Frames(1, 0.1);
        }
        return owl->IsAsking();
    }

    Held<BasicCardProvider> cards = New<BasicCardProvider>();
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
    Held<BingoRound> round;
    Ref<RoundCompanion> companion;
    Ref<AICompanionView> owl;
};

TEST_F(RoundCompanionTest, OffersItsHelpOnceARoundAndGivesTheWelcomeHintsOnce)
{
    BeginRound();
    EXPECT_FALSE(IsAskedWithin(RoundCompanion::OverlookedSeconds));
    ASSERT_TRUE(IsAskedWithin(60));
    EXPECT_FALSE(companion->PointsOut());
    owl->OnYesClick();
    Frames(2);
    EXPECT_TRUE(companion->PointsOut());
    EXPECT_EQ(player->Purchases().DaubHintsTime, 0) << "it is too early for the gift";
    EXPECT_FALSE(IsAskedWithin(RoundCompanion::PointingSeconds + 60));
    EXPECT_FALSE(companion->PointsOut());

    player->Statistic().Set(&PlayerStatistic::RoundsPlayed, 2);
    BeginRound();
    ASSERT_TRUE(IsAskedWithin(60));
    owl->OnYesClick();
    owl->OnYesClick();
    EXPECT_EQ(player->Purchases().DaubHintsTime, TimeManager::UnixTime() + 600);

    BeginRound();
    EXPECT_FALSE(IsAskedWithin(60)) << "who has hints needs no offer";
    EXPECT_TRUE(companion->PointsOut());
}

TEST(NearBingoDetector, FindsTheNumberThatALineStillNeeds)
{
    CardData card;
    for(int i = 0; i < CardData::Side * CardData::Side; ++i) card.At({i / CardData::Side, i % CardData::Side}).number = i + 1;
    auto& missing = card.At({0, 4});
    for(int y = 0; y < 4; ++y) {
        EXPECT_FALSE(NearBingoDetector::TryGetNearBingo(card, BingoLine::GetClassicLines()));
        card.At({0, y}).numberWasCalled = card.At({0, y}).clickedPosition = true;
    }
    EXPECT_EQ(NearBingoDetector::TryGetNearBingo(card, BingoLine::GetClassicLines()), missing.number);
    missing.numberWasCalled = true;
    EXPECT_EQ(NearBingoDetector::TryGetNearBingo(card, BingoLine::GetClassicLines()), missing.number);
    missing.numberWasCalled = false;
    missing.clickedPosition = true;
    EXPECT_FALSE(NearBingoDetector::TryGetNearBingo(card, BingoLine::GetClassicLines())) << "a false daub";
}

}
