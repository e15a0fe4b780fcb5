#include "companion/NearBingoDetector.h"

namespace bingo {

std::optional<int> NearBingoDetector::TryGetNearBingo(const CardData& card, const std::vector<BingoLine>& lines)
{
    for(auto& line : lines) {
        int missing = 0, number = 0;
        for(auto at : line.GridPositions) {
            auto& cell = card.At(at);
            if(cell.Counts()) continue;
            missing += cell.clickedPosition ? CardData::Side : 1; // a false daub spoils the line
            number = cell.number;
        }
        if(missing == 1 && number != 0) return number;
    }
    return {};
}

}
