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
        rooms.Initialize(tags);
    }

    Held<BingoRound> Make(Kind kind, int cards, int others)
    {
        BingoRound::Setup setup{.game = game, .room = rooms.GetConfigByIndex(XPMode::Classic, 0), .cards = cards,
            .powerups = {{PowerUpType::WildCell, 3}, {PowerUpType::InstantBingo, 2}}, .others = {}, .player = std::make_shared<UserData>()};
        while(others-- > 0) setup.others.push_back(std::make_shared<UserData>());
        auto provider = New<ProgressCardProvider>(kind == Kind::Walker, [kind]() -> std::shared_ptr<IProgressData> {
            if(kind == Kind::Columns) return std::make_shared<TwoColumnsData>(3, 2);
            if(kind == Kind::Flight) return std::make_shared<CityFlightData>();
            return std::make_shared<UpgradeData>(4, 2, 2);
        });
        if(kind == Kind::Treasures) return New<MultiBingoRound>(setup, *New<BasicCardProvider>(), *balls);
        if(kind == Kind::Walker) return New<WalkerRound>(setup, *provider, *balls, helpers, Walker::Figure());
        return New<ProgressRound>(setup, *provider, *balls, helpers);
    }

    static void Daub(BingoRound& round)
    {
        for(int card = 0; card < int(round.Cards().size()); ++card)
            for(int number : round.Cards()[std::size_t(card)].data.GetNumbers())
                if(round.IsCalled(number)) round.Tap(card, *round.Cards()[std::size_t(card)].data.Find(number));
        round.UsePowerUp();
    }

    BingoGameConfig game;
    RoomsConfig rooms;
    std::map<PowerUpType, int> helpers{{PowerUpType::WildCell, 6}};
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
};

struct Ends : Object {
    explicit Ends(BingoRound& round) : round(round)
    {
        round.ExtraTimePossible.Add(this, &Ends::OnExtraTime);
        round.Finished.Add(this, &Ends::OnFinished);
    }
    void OnExtraTime() { engine::random.Range(0, 1) ? round.StartExtraTime() : round.Finish(false); }
    void OnFinished(bool) { ++finished; }
    BingoRound& round;
    int finished = 0;
};

// Whatever a room collects, its rounds end, once, and the player wins a fair share of them in time.
TEST_F(WonderRoundsTest, EveryRoundEndsOnceAndSomeAreWon)
{
    for(auto kind : {Kind::Pairs, Kind::Columns, Kind::Flight, Kind::Walker, Kind::Treasures}) {
        int won = 0;
        for(int run = 0; run < 24; ++run) {
            auto round = Make(kind, 1 + run % 4, 4 + run % 20);
            auto ends = New<Ends>(*round);
            round->Begin();
            int steps = 0;
            for(; round->InPlay() && steps < 4000; ++steps) {
                round->Update(0.25f);
                Daub(*round);
            }
            EXPECT_EQ(ends->finished, 1) << "kind " << int(kind) << ", run " << run;
            won += !round->UserPlacesNumbers().empty();
            EXPECT_TRUE(std::ranges::is_sorted(round->UserPlacesNumbers()));
            if(auto walks = dynamic_cast<WalkerRound*>(round.Get()))
                for(int card = 0; card < int(walks->Cards().size()); ++card) EXPECT_EQ(walks->WalkerOf(card).Doing(), Walker::State::Idle);
        }
        EXPECT_GT(won, 12) << "kind " << int(kind);
    }
}

}
