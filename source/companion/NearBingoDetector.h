#pragma once
#include "round/Card.h"

namespace bingo {

// How near a card is to a bingo. The first line that answers counts; a false daub spoils its line.
class NearBingoDetector {
public:
    using Lines = std::vector<BingoLine>;
    // What the line that lacks only one cell still needs, called or not.
    static std::optional<int> TryGetNearBingo(const CardData& card, const Lines& lines);
    // The same, for a number that wasn't called yet.
    static std::optional<int> TryGetMagicBallNearBingo(const CardData& card, const Lines& lines);
    // A line lacks two numbers that can still be called: a call and a magic ball would do it.
    static bool HasMagicBallSynergy(const CardData& card, const Lines& lines, const std::vector<int>& uncalled);
};

}
