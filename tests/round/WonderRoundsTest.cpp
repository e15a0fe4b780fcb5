/*
 * Plays whole rounds of five kinds with the shipped configuration, and looks closely at a few
 * rules of the kinds that have progress or several wins per card. Make builds a round from the
 * fixture's fields, Daub plays the user's part, and Ends answers the offer of extra time and
 * counts the endings. Time passes only through Update, so a test decides how far a round runs. The
 * fields that Make reads must be changed before it is called.
 */
#include "core/BingoGameConfig.h"
#include "core/RoomsConfig.h"
#include "core/TagConfigProvider.h"
#include "round/MultiBingoRound.h"
#include "round/WalkerRound.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

enum class Kind { Pairs, Columns, Flight, Walker, Treasures };

struct WonderRoundsTest : Stage {
    WonderRoundsTest()
    {
        LocalTagConfigProvider tags(ReadShippedTagConfig());
        game.Initialize(tags);
        RoomsConfig rooms;
        rooms.Initialize(tags);
        room = rooms.GetConfigByIndex(XPMode::Classic, 0);
    }

    Held<BingoRound> Make(Kind kind, int cards, int others)
    {
        BingoRound::Setup setup{.game = game, .room = room, .cards = cards, .botErrorProbability = botErrorProbability,
            .powerups = {{PowerUpType::WildCell, 3}, {PowerUpType::InstantBingo, 2}}, .others = {}, .player = std::make_shared<UserData>()};
        while(others-- > 0) setup.others.push_back(std::make_shared<UserData>());
        // The provider gets a function instead of ready data, so it can ask for new progress data
        // when it needs some. Pairs and Walker share UpgradeData and differ in the flag and the
        // class of the round.
        auto provider = New<ProgressCardProvider>(kind == Kind::Walker, [kind]() -> std::shared_ptr<IProgressData> {
            if(kind == Kind::Columns) return std::make_shared<TwoColumnsData>(3, 2);
            if(kind == Kind::Flight) return std::make_shared<CityFlightData>();
            return std::make_shared<UpgradeData>(4, 2, 2);
        });
        if(kind == Kind::Treasures) return New<MultiBingoRound>(setup, *New<BasicCardProvider>(), *balls);
        if(kind == Kind::Walker) return New<WalkerRound>(setup, *provider, *balls, helpers, Walker::Figure());
        return New<ProgressRound>(setup, *provider, *balls, helpers);
    }

    // Taps each called number on each card, also those tapped in an earlier step, and then uses
    // one power-up. It is meant to be called again after each Update.
    static void Daub(BingoRound& round)
    {
        for(int card = 0; card < int(round.Cards().size()); ++card)
            for(int number : round.Cards()[std::size_t(card)].data.GetNumbers())
                if(round.IsCalled(number)) round.Tap(card, *round.Cards()[std::size_t(card)].data.Find(number));
        round.UsePowerUp();
    }

    BingoGameConfig game;
    BingoRoomConfig room;
    float botErrorProbability = 0.3f;
    std::map<PowerUpType, int> helpers{{PowerUpType::WildCell, 6}};
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
};

struct Ends : Object {
    explicit Ends(BingoRound& round) : round(round)
    {
        round.ExtraTimePossible.Add(this, &Ends::OnExtraTime);
        round.Finished.Add(this, &Ends::OnFinished);
    }
    // The round waits for an answer here, so one of the two calls must follow; chance picks which,
    // and both ways get played.
    void OnExtraTime() { engine::random.Range(0, 1) ? round.StartExtraTime() : round.Finish(false); }
    void OnFinished(bool) { ++finished; }
    BingoRound& round;
    int finished = 0;
};

// In each kind of room, all rounds end exactly once, and the player wins a fair share of them.
TEST_F(WonderRoundsTest, EveryRoundEndsOnceAndSomeAreWon)
{
    for(auto kind : {Kind::Pairs, Kind::Columns, Kind::Flight, Kind::Walker, Kind::Treasures}) {
        int won = 0;
        for(int run = 0; run < 24; ++run) {
            // Runs vary the size: 1 to 4 cards for the player and 4 to 23 others.
            auto round = Make(kind, 1 + run % 4, 4 + run % 20);
            auto ends = New<Ends>(*round);
            round->Begin();
            int steps = 0;
            // The limit of 4000 steps of a quarter second keeps a round that never ends from
            // hanging the test; its count of endings is then 0.
            for(; round->InPlay() && steps < 4000; ++steps) {
                round->Update(0.25f);
                Daub(*round);
            }
            EXPECT_EQ(ends->finished, 1) << "kind " << int(kind) << ", run " << run;
            won += !round->UserPlacesNumbers().empty();
            // Only the Walker kind passes this cast. Its figures must have come to rest by the
            // time the round is over.
            if(auto walks = dynamic_cast<WalkerRound*>(round.Get()))
                for(int card = 0; card < int(walks->Cards().size()); ++card) EXPECT_EQ(walks->WalkerOf(card).Doing(), Walker::State::Idle);
        }
        EXPECT_GT(won, 12) << "kind " << int(kind);
    }
}

TEST_F(WonderRoundsTest, WhatIsInTheAirAtTheEndCounts)
{
    auto round = Make(Kind::Flight, 2, 3);
    auto ends = New<Ends>(*round);
    // A magic ball needs no called number. No Update follows, so nothing has landed yet, and it is
    // Finish that has to count the balls.
    for(int number : round->Cards()[0].data.GetNumbers()) round->DropMagicBall(0, *round->Cards()[0].data.Find(number));
    EXPECT_TRUE(round->UserPlacesNumbers().empty());
    round->Finish(true);
    EXPECT_EQ(round->UserPlacesNumbers().size(), 1u);
    EXPECT_EQ(ends->finished, 1);
}

TEST_F(WonderRoundsTest, AColumnGrowsFromItsFoot)
{
    auto card = New<BasicCardProvider>()->GetUserCard();
    TwoColumnsData data(3, 1);
    data.StartRound(card);
    // Marks the cell on the card first, as a tap would, and then reports it to the progress data.
    // No step at all is given as 0.
    auto grown = [&](int row) {
        card.At({0, row}).clickedPosition = true;
        auto step = data.DaubCell(card, card.At({0, row}).number);
        return step ? step->steps : 0;
    };
    EXPECT_EQ(grown(1), 0) << "nothing carries it yet";
    EXPECT_EQ(grown(2), 0);
    // Row 4 is the foot. Rows 1 and 2 are daubed already, but the gap at row 3 keeps them from
    // counting; filling it adds rows 3, 2 and 1 together.
    EXPECT_EQ(grown(4), 1);
    EXPECT_EQ(grown(3), 3) << "all that stands on it";
    EXPECT_TRUE(data.IsBingo());
}

// A card can win four times, so it can still be open when the room has no bingo left.
TEST_F(WonderRoundsTest, ExtraTimeIsOfferedAgainWhenItsBingosAreTaken)
{
    auto round = Make(Kind::Treasures, 1, 4);
    Counter offers(round->ExtraTimePossible);
    for(int row = 0; row < 2; ++row) {
        while(round->CountLeftBingo() > 0) round->Update(0.5f);
        // In the second pass no bingo is left from the start, so this wait alone has to bring the
        // next offer.
        round->Update(20);
        EXPECT_EQ(offers.count, row + 1);
        round->StartExtraTime();
        // Five balls fill a whole row, which is a bingo for the player's only card.
        for(int column = 0; column < CardData::Side; ++column) round->DropMagicBall(0, {column, row});
        EXPECT_EQ(round->CountLeftBingo(), 0);
        EXPECT_TRUE(round->InPlay());
    }
}

TEST_F(WonderRoundsTest, AnothersCardWinsFourTimesAtMost)
{
    room.CardsPerPlayerMin = room.CardsPerPlayerMax = 1;
    room.BingosPerRoomPersentMin = room.BingosPerRoomPersentMax = 200;
    botErrorProbability = 0;
    for(int run = 0; run < 8; ++run) {
        // The test never taps the player's four cards, so each entry in TopUsers is a win of the
        // one card of the one other player.
        auto round = Make(Kind::Treasures, 4, 1);
        while(round->InPlay()) round->Update(1);
        EXPECT_EQ(round->TopUsers().size(), std::size_t(MultiBingoRound::MaxBingoCount));
    }
}

}
