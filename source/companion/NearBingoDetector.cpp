#include "companion/NearBingoDetector.h"

namespace bingo {

namespace {

struct Missing {
    std::vector<int> numbers;
    bool isSpoilt = false, isCalled = false; // one of them: it only has to be daubed
};

Missing FindMissing(const CardData& card, const BingoLine& line)
{
    Missing missing;
    for(auto at : line.GridPositions) {
        auto& cell = card.At(at);
        if(cell.Counts()) continue;
        missing.numbers.push_back(cell.number);
        missing.isSpoilt |= cell.clickedPosition || cell.number == 0;
        missing.isCalled |= cell.numberWasCalled;
    }
    return missing;
}

}

std::optional<int> NearBingoDetector::TryGetNearBingo(const CardData& card, const Lines& lines)
{
    for(auto& line : lines)
        if(auto missing = FindMissing(card, line); missing.numbers.size() == 1 && !missing.isSpoilt) return missing.numbers.front();
    return {};
}

std::optional<int> NearBingoDetector::TryGetMagicBallNearBingo(const CardData& card, const Lines& lines)
{
    for(auto& line : lines)
        if(auto missing = FindMissing(card, line); missing.numbers.size() == 1 && !missing.isSpoilt && !missing.isCalled) return missing.numbers.front();
    return {};
}

bool NearBingoDetector::HasMagicBallSynergy(const CardData& card, const Lines& lines, const std::vector<int>& uncalled)
{
    return std::ranges::any_of(lines, [&](auto& line) {
        auto missing = FindMissing(card, line);
        return missing.numbers.size() == 2 && !missing.isSpoilt && !missing.isCalled
            && std::ranges::all_of(missing.numbers, [&](int number) { return std::ranges::find(uncalled, number) != uncalled.end(); });
    });
}

}
