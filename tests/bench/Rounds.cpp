#include "core/BingoGameConfig.h"
#include "core/RoomsConfig.h"
#include "core/TagConfigProvider.h"
#include "round/ClassicRound.h"

using namespace bingo;

// How many rounds a core plays in a second: two cards against twenty others, by someone who misses nothing.
double RoundsPerSecond()
{
    LocalTagConfigProvider tags(ReadShippedTagConfig());
    BingoGameConfig game;
    RoomsConfig rooms;
    game.Initialize(tags);
    rooms.Initialize(tags);
    auto cards = New<BasicCardProvider>();
    auto balls = New<BasicBallsSequenceProvider>();
    auto begin = std::chrono::steady_clock::now();
    int played = 0;
    std::chrono::duration<double> passed{};
    for(; passed.count() < 1; passed = std::chrono::steady_clock::now() - begin, ++played) {
        BingoRound::Setup setup{.game = game, .room = rooms.GetConfigByIndex(XPMode::Classic, 0), .cards = 2, .powerups = {}, .others = {}, .player = std::make_shared<UserData>()};
        for(int i = 0; i < 20; ++i) setup.others.push_back(std::make_shared<UserData>());
        auto round = New<ClassicRound>(setup, *cards, *balls);
        round->Begin();
        for(int step = 0; round->InPlay() && step < 2000; ++step) {
            int before = round->CalledBallsCount();
            round->Update(0.5f);
            if(round->CalledBallsCount() == before) continue;
            for(int card = 0; card < 2; ++card) {
                auto& data = round->Cards()[std::size_t(card)].data;
                for(int number : data.GetNumbers())
                    if(auto at = *data.Find(number); data.At(at).numberWasCalled && !data.At(at).clickedPosition) round->Tap(card, at);
                if(round->HasBingo(data, false)) round->Claim(card);
            }
        }
    }
    return played / passed.count();
}
