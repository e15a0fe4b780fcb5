#include "round/ClassicRound.h"
#include "core/BingoGameConfig.h"
#include "core/RoomsConfig.h"
#include "core/TagConfigProvider.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

struct BingoRoundTest : Stage {
    BingoRoundTest()
    {
        LocalTagConfigProvider tags(ReadShippedTagConfig());
        game.Initialize(tags);
        rooms.Initialize(tags);
    }
    Held<BingoRound> Make(int cards, int others)
    {
        BingoRound::Setup setup{.game = game, .room = rooms.GetConfigByIndex(XPMode::Classic, 0), .cards = cards,
            .powerups = {{PowerUpType::WildCell, 3}, {PowerUpType::InstantBingo, 2}}, .others = {}, .player = std::make_shared<UserData>()};
        while(others-- > 0) setup.others.push_back(std::make_shared<UserData>());
        return New<ClassicRound>(setup, *provider, *balls);
    }
    // Daubs what was called, and claims what is there; who is careless overlooks the half.
    void Play(BingoRound& round, bool isCareless)
    {
        for(int card = 0; card < int(round.Cards().size()); ++card) {
            for(int number : round.Cards()[std::size_t(card)].data.GetNumbers()) {
                auto at = *round.Cards()[std::size_t(card)].data.Find(number);
                auto& cell = round.Cards()[std::size_t(card)].data.At(at);
                if(cell.numberWasCalled && !cell.clickedPosition && !(isCareless && engine::random.Range(0, 1))) round.Tap(card, at);
            }
            if(round.HasBingo(round.Cards()[std::size_t(card)].data, false) || (isCareless && engine::random.Range(0, 99) == 0)) round.Claim(card);
        }
        round.UsePowerUp();
    }

    BingoGameConfig game;
    RoomsConfig rooms;
    Held<BasicCardProvider> provider = New<BasicCardProvider>();
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
};

struct Watcher : Object {
    explicit Watcher(BingoRound& round) : round(round)
    {
        round.BallCalled.Add(this, &Watcher::OnBall);
        round.BingoTaken.Add(this, &Watcher::OnTaken);
        round.ExtraTimePossible.Add(this, &Watcher::OnExtraTime);
        round.Finished.Add(this, &Watcher::OnFinished);
    }
    void OnBall(const BallData& ball) { EXPECT_TRUE(seen.insert(ball.Number).second) << "called twice: " << ball.Number; }
    void OnTaken(const UserData&, int place) { EXPECT_EQ(place, ++places); }
    void OnExtraTime() { engine::random.Range(0, 1) ? round.StartExtraTime() : round.Finish(false); }
    void OnFinished(bool) { ++finished; }
    BingoRound& round;
    std::set<int> seen;
    int places = 0, finished = 0;
};

// The whole rules at once: every round ends, once, no number comes twice, and the places follow each other.
TEST_F(BingoRoundTest, EveryRoundEndsOnceWhoeverPlaysIt)
{
    for(int run = 0; run < 100; ++run) {
        auto round = Make(1 + run % 4, run % 25);
        auto watcher = New<Watcher>(*round);
        round->Begin();
        int steps = 0;
        for(; round->InPlay() && steps < 4000; ++steps) {
            round->Update(0.25f);
            Play(*round, run % 2);
        }
        EXPECT_LT(steps, 4000) << "the round hangs, run " << run;
        EXPECT_EQ(watcher->finished, 1);
        for(int place : round->UserPlacesNumbers()) EXPECT_GT(place, 0);
        round->Update(10);
        EXPECT_EQ(watcher->finished, 1);
    }
}

TEST_F(BingoRoundTest, AFalseClaimLocksTheCardForAWhile)
{
    auto round = Make(2, 0);
    round->PausedBingoBalls = true;
    round->Claim(0);
    EXPECT_TRUE(round->Cards()[0].IsLocked());
    EXPECT_FALSE(round->Cards()[1].IsLocked());
    round->Tap(0, {0, 0});
    EXPECT_FALSE(round->Cards()[0].data.At({0, 0}).clickedPosition);
    round->Update(BingoRound::BadCallLockTime);
    EXPECT_FALSE(round->Cards()[0].IsLocked());
}

TEST_F(BingoRoundTest, ADaubOnAnUncalledNumberCountsOnceItIsCalled)
{
    auto round = Make(1, 0);
    int number = round->UncalledNumbers().front();
    for(; !round->Cards()[0].data.Find(number); number = round->UncalledNumbers().front()) round->Update(100);
    auto at = *round->Cards()[0].data.Find(number);
    round->Tap(0, at);
    EXPECT_FALSE(round->Cards()[0].data.At(at).Counts());
    round->Tap(0, at);
    EXPECT_FALSE(round->Cards()[0].data.At(at).clickedPosition);
    round->Tap(0, at);
    round->Update(100);
    EXPECT_TRUE(round->Cards()[0].data.At(at).Counts());
    round->Tap(0, at);
    EXPECT_TRUE(round->Cards()[0].data.At(at).clickedPosition);
}

TEST_F(BingoRoundTest, AMagicBallServesAllCardsAndIsCalledNext)
{
    auto round = Make(4, 0);
    auto& first = round->Cards()[0].data;
    int number = first.At({0, 0}).number;
    EXPECT_TRUE(round->DropMagicBall(0, {0, 0}));
    EXPECT_FALSE(round->DropMagicBall(0, {0, 0}));
    for(auto& card : round->Cards())
        if(auto at = card.data.Find(number)) EXPECT_TRUE(card.data.At(*at).Counts());
    round->Update(100);
    EXPECT_TRUE(round->IsCalled(number));
    EXPECT_EQ(round->UncalledNumbers().size(), 74u);
}

}
