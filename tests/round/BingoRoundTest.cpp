/*
 * Drives classic rounds by hand, without a screen, and checks their rules for calls, power-ups,
 * claims, extra time and the end. Time passes just through Update, so a test decides when a number
 * is called or a lock ends. Make sets up a round from the shipped configuration, and Play acts for
 * the player between two updates. Events such as PowerUpFlies are caught by small listeners inside
 * the tests.
 */
#include "round/ClassicRound.h"
#include "core/BingoGameConfig.h"
#include "core/RoomsConfig.h"
#include "core/TagConfigProvider.h"
#include "tests/support/PlayedRounds.h"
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
    // Gives a round in the first classic room. The player isn't among the others, so with others
    // at 0 he plays alone.
    Held<BingoRound> Make(int cards, int others)
    {
        BingoRound::Setup setup{.game = game, .room = rooms.GetConfigByIndex(XPMode::Classic, 0), .cards = cards,
            .powerUpCooldown = 3, .powerups = {{PowerUpType::WildCell, 3}, {PowerUpType::InstantBingo, 2}}, .others = {},
            .player = std::make_shared<UserData>()};
        setup.player->IsPlayer = true;
        while(others-- > 0) setup.others.push_back(std::make_shared<UserData>());
        return New<ClassicRound>(setup, *provider, *balls);
    }
    // Daubs called numbers and claims bingos. A careless player misses half of them.
    void Play(BingoRound& round, bool isCareless)
    {
        for(int card = 0; card < int(round.Cards().size()); ++card) {
            for(int number : round.Cards()[std::size_t(card)].data.GetNumbers()) {
                auto at = *round.Cards()[std::size_t(card)].data.Find(number);
                auto& cell = round.Cards()[std::size_t(card)].data.At(at);
                if(cell.numberWasCalled && !cell.clickedPosition && !(isCareless && engine::random.Range(0, 1))) round.Tap(card, at);
            }
            // A careful player claims just what he has. A careless one also claims without a
            // bingo, about once in a hundred looks at a card, as Range includes both its ends.
            if(round.HasBingo(round.Cards()[std::size_t(card)].data, false) || (isCareless && engine::random.Range(0, 99) == 0)) round.Claim(card);
        }
        // Tried on each call, whether or not a power-up is ready.
        round.UsePowerUp();
    }

    BingoGameConfig game;
    RoomsConfig rooms;
    Held<BasicCardProvider> provider = New<BasicCardProvider>();
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
};

// However the player plays, each round ends exactly once, no number is called twice, the places
// have no gaps, and all rewards are shown and paid.
TEST_F(BingoRoundTest, EveryRoundAddsUp)
{
    auto rounds = New<PlayedRounds>();
    // The first argument runs through 1 to 4 and the second through 0 to 24. As 4 and 25 share no
    // factor, the first 100 runs cover each pair once. The last flag is set at runs 7, 15, 23 and
    // so on, where the first argument is 4 and the third is 1.
    for(int run = 0; run < 150; ++run) EXPECT_NO_THROW(rounds->Play(1 + run % 4, run % 25, run % 2, run % 8 == 7)) << "round " << run;
}

TEST_F(BingoRoundTest, TheLastNumberIsAnnounced)
{
    auto round = Make(1, 0);
    round->TimeBetweenCalls = 4;
    while(round->UncalledNumbers().size() > 1) round->Update(4);
    Counter announcements(round->LastNumberComes);
    // This step would call the last number, but it only announces it. The number follows after
    // LastNumberSeconds, and the round goes on for one more interval so that the player can still
    // use it.
    round->Update(4);
    EXPECT_EQ(announcements.count, 1);
    EXPECT_EQ(round->UncalledNumbers().size(), 1u);
    round->Update(BingoRound::LastNumberSeconds);
    EXPECT_TRUE(round->UncalledNumbers().empty());
    EXPECT_TRUE(round->InPlay());
    round->Update(4);
    EXPECT_FALSE(round->InPlay());
}

// A tap makes a flying power-up land at once.
TEST_F(BingoRoundTest, APowerUpLandsWhenItsCellIsTapped)
{
    auto round = Make(1, 0);
    round->AddPowerUps({{PowerUpType::DoubleWildCell, 1}});
    struct Eye : Object {
        void OnFlies(int, GridPosition at, const PowerUpData&) { cells.push_back(at); }
        std::vector<GridPosition> cells;
    };
    auto eye = New<Eye>();
    round->PowerUpFlies.Add(eye.Get(), &Eye::OnFlies);
    while(round->InPlay() && eye->cells.empty()) {
        round->Update(0.5f);
        Play(*round, false);
        // Flights of power-ups that don't daub are forgotten and the search goes on. No Update
        // comes between Play and this check, so a power-up just used is still in the air.
        if(!eye->cells.empty() && round->Cards()[0].data.At(eye->cells.front()).powerup->powerUpProfitType != PowerUpProfitType::Daub)
            eye->cells.clear();
    }
    ASSERT_FALSE(eye->cells.empty());
    auto& cell = round->Cards()[0].data.At(eye->cells.front());
    EXPECT_FALSE(cell.clickedPosition);
    round->Tap(0, eye->cells.front());
    EXPECT_TRUE(cell.Counts());
}

TEST_F(BingoRoundTest, AUsedPowerUpCoolsDownBeforeTheNextOneCharges)
{
    auto round = Make(4, 0);
    while(round->InPlay() && round->UsedPowerups().empty()) {
        round->Update(0.5f);
        Play(*round, false);
    }
    // The loop may also end because the round is over, so this makes sure that a power-up was
    // really used.
    ASSERT_FALSE(round->UsedPowerups().empty());
    EXPECT_EQ(round->CurrentPowerUp(), PowerUpType::Undefined);
    // Read right after the use, before any Update, the cooldown is full. It is a share that falls
    // from 1 to 0, not the 3 given in the setup.
    EXPECT_EQ(round->PowerUpCooldown(), 1);
    while(round->InPlay() && round->PowerUpCooldown() > 0) {
        EXPECT_EQ(round->PowerUpCharge(), 0) << "daubs don't count meanwhile";
        round->Update(0.5f);
        Play(*round, false);
    }
    while(round->InPlay() && round->PowerUpCharge() <= 0) {
        round->Update(0.5f);
        Play(*round, false);
    }
    // Shows that the loop above ended because the charge rose, not because the round was over.
    EXPECT_TRUE(round->InPlay());
}

// The player sees the meter fill up before he gets the power-up.
TEST_F(BingoRoundTest, APowerUpIsDrawnWhenItsMeterIsFull)
{
    auto round = Make(1, 0);
    round->PausedBingoBalls = true;
    // Four daubs fill the meter. The third goes to {2, 3}, off the diagonal that runs through the
    // middle cell {2, 2}.
    for(int daub = 0; daub < 4; ++daub) round->DropMagicBall(0, {daub, daub == 2 ? 3 : daub});
    for(int quarter = 1; quarter <= 4; ++quarter) {
        EXPECT_EQ(round->CurrentPowerUp(), PowerUpType::Undefined);
        round->Update(0.25f);
        // The meter climbs to 1 within a second, and no power-up is there until the last step.
        // Quarters are exact as floats, so they can be compared for equality.
        EXPECT_EQ(round->PowerUpCharge(), 0.25f * float(quarter));
    }
    EXPECT_NE(round->CurrentPowerUp(), PowerUpType::Undefined);
}

TEST_F(BingoRoundTest, WhoBuysMoreAfterHisLastPowerUpChargesItAtOnce)
{
    auto round = Make(4, 0);
    round->AddPowerUps({{PowerUpType::WildCell, 1}});
    while(round->InPlay() && round->UsedPowerups().empty()) {
        round->Update(0.5f);
        Play(*round, false);
    }
    ASSERT_TRUE(round->InPlay());
    round->AddPowerUps({{PowerUpType::WildCell, 1}});
    // No Update has run since the use, so it is the purchase that ended the cooldown, not time.
    EXPECT_EQ(round->PowerUpCooldown(), 0);
}

TEST_F(BingoRoundTest, ExtraTimeIsAFewBallsForThePlayerAlone)
{
    auto round = Make(2, 5);
    struct Guest : Object {
        explicit Guest(BingoRound& round) : round(round) { round.ExtraTimePossible.Add(this, &Guest::OnPossible); }
        // The count of calls is taken before extra time starts, within the same event, so the
        // later difference holds just the balls of extra time.
        void OnPossible() { ++offers, calls = round.CalledBallsCount(), round.StartExtraTime(); }
        BingoRound& round;
        int offers = 0, calls = 0;
    };
    auto guest = New<Guest>(*round);
    // The limit of 2000 steps keeps a round that never ends from hanging the test.
    for(int steps = 0; round->InPlay() && steps < 2000; ++steps) round->Update(0.5f);
    ASSERT_EQ(guest->offers, 1) << "the others have taken all bingos";
    EXPECT_EQ(round->OthersCount(), 0);
    EXPECT_EQ(round->CalledBallsCount() - guest->calls, game.ExtraTimeBalls);
    EXPECT_EQ(round->CountLeftBingo(), 2) << "one for each of his cards";
}

TEST_F(BingoRoundTest, ExtraTimeGivesTheLastPlacesOutAgain)
{
    auto round = Make(2, 5);
    while(round->CountLeftBingo() > 0) round->Update(0.5f);
    round->StartExtraTime();
    for(int card : {0, 1}) {
        // Magic balls on row 2 of each column give the card a full line, whatever numbers were
        // called.
        for(int column = 0; column < CardData::Side; ++column) round->DropMagicBall(card, {column, 2});
        round->Claim(card);
    }
    int last = round->CountAllBingo();
    EXPECT_EQ(round->UserPlacesNumbers(), (std::vector{last - 1, last}));
    // The player's two entries come on top of the others, who keep theirs. With 10 bingos he takes
    // places 9 and 10, and the list has 12 entries.
    EXPECT_EQ(round->TopUsers().size(), std::size_t(last) + 2) << "in the list of winners everybody follows the one before";
    EXPECT_FALSE(round->InPlay());
}

TEST_F(BingoRoundTest, WhoTakesTheEndIntoHisHandsHasIt)
{
    struct Helper : IRoundOverExtension {
        // The count is at least 1 after the increment, so the answer is true: the helper takes
        // over the end, and the round stays in play until Finish is called.
        bool TryHandleOverlayFinished() override { return ++asked; }
        int asked = 0;
    };
    auto round = Make(1, 0);
    auto helper = New<Helper>();
    round->SetExtension(helper);
    while(!helper->asked) round->Update(4);
    EXPECT_TRUE(round->InPlay());
    round->Finish(true);
    EXPECT_FALSE(round->InPlay());
}

TEST_F(BingoRoundTest, AFalseClaimLocksTheCardForAWhile)
{
    auto round = Make(2, 0);
    round->PausedBingoBalls = true;
    // Nothing is daubed yet, so this claim is false.
    round->Claim(0);
    EXPECT_TRUE(round->Cards()[0].IsLocked());
    EXPECT_FALSE(round->Cards()[1].IsLocked());
    round->Tap(0, {0, 0});
    EXPECT_FALSE(round->Cards()[0].data.At({0, 0}).clickedPosition);
    round->Update(BingoRound::BadCallLockTime);
    EXPECT_TRUE(round->Cards()[0].IsLocked()) << "it has shaken first";
    // The lock lasts for both times together, so the card opens just now.
    round->Update(BingoRound::BadCallShakeSeconds);
    EXPECT_FALSE(round->Cards()[0].IsLocked());
}

TEST_F(BingoRoundTest, ADaubOnAnUncalledNumberCountsOnceItIsCalled)
{
    auto round = Make(1, 0);
    int number = round->UncalledNumbers().front();
    // The front number is the one called next. Numbers that aren't on the card are called away one
    // by one, since an Update calls no more than one, however long it is.
    for(; !round->Cards()[0].data.Find(number); number = round->UncalledNumbers().front()) round->Update(100);
    auto at = *round->Cards()[0].data.Find(number);
    round->Tap(0, at);
    EXPECT_FALSE(round->Cards()[0].data.At(at).Counts());
    // Before the call a second tap takes the daub back. The third sets it again, the call makes it
    // count, and from then on a tap no longer removes it.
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
    // The cell is already covered, so the ball is refused.
    EXPECT_FALSE(round->DropMagicBall(0, {0, 0}));
    for(auto& card : round->Cards())
        if(auto at = card.data.Find(number)) EXPECT_TRUE(card.data.At(*at).Counts());
    // The number counts on the cards before it is called. It is then the first to be called, which
    // leaves 75 - 1 = 74.
    round->Update(100);
    EXPECT_TRUE(round->IsCalled(number));
    EXPECT_EQ(round->UncalledNumbers().size(), 74u);
}

}
