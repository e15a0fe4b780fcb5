/*
 * Finds and tests numbers on a card, and deals random cards and ball orders. Cards are dealt
 * column by column, and the search for a number relies on that layout. Winning lines are plain
 * lists of positions that are tested against a card's cells.
 */
#include "round/Card.h"
#include "core/MathUtility.h"
#include <numeric>

namespace bingo {

std::optional<GridPosition> CardData::Find(int number) const
{
    if(number < 1 || number > Numbers) return {};
    // Number 31 belongs to column (31 - 1) / 15 = 2, so only that column is compared. It holds
    // five of its 15 numbers, so the search can end without a result.
    for(GridPosition at{GetColumnByNumber(number), 0}; at.y < Side; ++at.y)
        if(At(at).number == number) return at;
    return {};
}

bool CardData::CheckBingoCombination(std::span<const GridPosition> combination) const
{
    // all_of is true for an empty range, so without the first test a line with no positions would
    // win at once.
    return !combination.empty() && std::ranges::all_of(combination, [&](auto at) { return At(at).Counts(); });
}

std::vector<int> CardData::GetNumbers() const
{
    std::vector<int> numbers;
    for(auto& cell : cells) if(cell.number) numbers.push_back(cell.number);
    return numbers;
}

const std::vector<BingoLine>& BingoLine::GetClassicLines()
{
    static const auto lines = [] {
        std::vector<BingoLine> all;
        for(int y = 0; y < CardData::Side; ++y) all.push_back({fmt::format("Horizontal {}", y + 1), {{0, y}, {1, y}, {2, y}, {3, y}, {4, y}}});
        for(int x = 0; x < CardData::Side; ++x) all.push_back({fmt::format("Vertical {}", x + 1), {{x, 0}, {x, 1}, {x, 2}, {x, 3}, {x, 4}}});
        all.push_back({"Main diagonal", {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}}});
        all.push_back({"Corners", {{0, 0}, {4, 0}, {0, 4}, {4, 4}, {2, 2}}});
        all.push_back({"Anti-diagonal", {{0, 4}, {1, 3}, {2, 2}, {3, 1}, {4, 0}}});
        return all;
    }();
    return lines;
}

CardData BasicCardProvider::GetUserCard()
{
    CardData card;
    for(int x = 0; x < CardData::Side; ++x) {
        auto numbers = BasicBallsSequenceProvider::ShuffleNumbers(CardData::NumbersInColumn);
        // A shuffled 7 in column 2 becomes 2 * 15 + 7 = 37. The shuffled numbers are distinct, so
        // none repeats on a card.
        for(int y = 0; y < CardData::Side; ++y) card.At({x, y}).number = x * CardData::NumbersInColumn + numbers[std::size_t(y)];
    }
    if(hasFreeCentre) {
        auto& centre = card.At({2, 2});
        // Find rejects 0 and GetNumbers skips it, so no call can reach the centre: it has to count
        // from the start.
        centre.number = 0;
        centre.numberWasCalled = centre.clickedPosition = true;
    }
    return card;
}

std::vector<int> BasicBallsSequenceProvider::ShuffleNumbers(int max)
{
    std::vector<int> numbers(std::size_t(max), 0);
    std::iota(numbers.begin(), numbers.end(), 1);
    MathUtility::ShuffleNumbers(numbers);
    return numbers;
}

}
