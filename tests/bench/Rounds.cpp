#include "tests/support/PlayedRounds.h"

// Plays ten thousand rounds with up to four cards and two dozen opponents, half of them carelessly, and checks that each adds
// up. Returns the number of rounds that one core plays per second.
double RoundsPerSecond()
{
    constexpr int Rounds = 10'000;
    auto rounds = engine::New<bingo::PlayedRounds>();
    auto begin = std::chrono::steady_clock::now();
    for(int i = 0; i < Rounds; ++i) rounds->Play(1 + i % 4, i % 25, i % 2, i % 8 == 7);
    return Rounds / std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}
