/*
 * Looks through a card's lines for those one or two cells short of a bingo. FindMissing sums up
 * one line, and the public searches take the first line whose summary passes their tests.
 * GetCandidates runs them over the round's unlocked cards and keeps at most one candidate for each
 * card.
 */
#include "companion/NearBingoDetector.h"

namespace bingo {

namespace {

struct Missing {
    std::size_t count = 0;
    std::array<int, 2> numbers{}; // the first two
    bool isSpoilt = false, isCalled = false; // a false daub; a number that only has to be daubed
};

Missing FindMissing(const CardData& card, const BingoLine& line)
{
    Missing missing;
    for(auto at : line.GridPositions) {
        auto& cell = card.At(at);
        if(cell.Counts()) continue;
        // From the third open cell on only the count grows, which keeps the index inside the
        // array.
        if(missing.count < missing.numbers.size()) missing.numbers[missing.count] = cell.number;
        ++missing.count;
        // An open cell that was clicked is a false daub. A cell with number 0 rules the line out
        // too, as 0 in a candidate means that there is no second number.
        missing.isSpoilt |= cell.clickedPosition || cell.number == 0;
        missing.isCalled |= cell.numberWasCalled;
    }
    return missing;
}

}

std::optional<int> NearBingoDetector::TryGetNearBingo(const CardData& card, const Lines& lines)
{
    for(auto& line : lines)
        if(auto missing = FindMissing(card, line); missing.count == 1 && !missing.isSpoilt) return missing.numbers.front();
    return {};
}

std::optional<int> NearBingoDetector::TryGetMagicBallNearBingo(const CardData& card, const Lines& lines)
{
    for(auto& line : lines)
        if(auto missing = FindMissing(card, line); missing.count == 1 && !missing.isSpoilt && !missing.isCalled) return missing.numbers.front();
    return {};
}

std::optional<ExtraTimeCloseCandidate> NearBingoDetector::TryGetTwoAwayMagicBallSynergyCandidate(const CardData& card, const Lines& lines,
    const std::vector<int>& uncalled, int cardIndex)
{
    auto canCome = [&](int number) { return std::ranges::find(uncalled, number) != uncalled.end(); };
    for(std::size_t i = 0; i < lines.size(); ++i) {
        auto missing = FindMissing(card, lines[i]);
        // The count is tested first: with fewer than two open cells an entry of numbers would
        // still be 0.
        if(missing.count == 2 && !missing.isSpoilt && !missing.isCalled && std::ranges::all_of(missing.numbers, canCome))
            return ExtraTimeCloseCandidate{cardIndex, int(i), missing.numbers[0], missing.numbers[1]};
    }
    return {};
}

std::vector<ExtraTimeCloseCandidate> NearBingoDetector::GetCandidates(const BingoRound& round, bool hasMagicBalls)
{
    std::vector<ExtraTimeCloseCandidate> candidates;
    auto& uncalled = round.UncalledNumbers();
    for(int i = 0; i < int(round.Cards().size()); ++i) {
        auto& card = round.Cards()[std::size_t(i)];
        if(card.IsLocked()) continue;
        auto missing = TryGetNearBingo(card.data, round.Lines());
        // One missing number goes before two. If 42 is missing and still uncalled, the candidate
        // keeps CombinationIndex -1 and a second number of 0, so it isn't a magic ball synergy.
        if(missing && std::ranges::find(uncalled, *missing) != uncalled.end()) candidates.push_back({.CardIndex = i, .FirstMissingNumber = *missing});
        else if(!hasMagicBalls) continue;
        else if(auto twoAway = TryGetTwoAwayMagicBallSynergyCandidate(card.data, round.Lines(), uncalled, i)) candidates.push_back(*twoAway);
    }
    return candidates;
}

}
