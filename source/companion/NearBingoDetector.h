#pragma once
#include "round/Card.h"

namespace bingo {

class NearBingoDetector {
public:
    // The number that the first line of the card which lacks only one cell still needs, called or not.
    static std::optional<int> TryGetNearBingo(const CardData& card, const std::vector<BingoLine>& lines);
};

}
