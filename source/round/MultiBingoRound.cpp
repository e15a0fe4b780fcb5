/*
 * Treats each complete line as a bingo of its own and closes a card once it has four. The player's
 * lines are remembered in drawn, so that a later daub doesn't win them again. Nothing is stored
 * for opponents: PlayNumber works out their earlier wins from the cells.
 */
#include "round/MultiBingoRound.h"

namespace bingo {

MultiBingoRound::MultiBingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider)
    : BingoRound(setup, cardProvider, ballsProvider), bingoCounts(Cards().size()), drawn(Cards().size()) {}

bool MultiBingoRound::EndsCard(int card)
{
    ++bingoCounts[std::size_t(card)];
    return false; // FollowDaub closes the card, because one daub can complete several lines
}

void MultiBingoRound::FollowDaub(int card)
{
    auto& before = drawn[std::size_t(card)];
    for(auto& line : Lines()) {
        // Checked again before each line, so that no further line is won once the round is over.
        if(!InPlay()) break;
        if(std::ranges::find(before, line.Name, &BingoLine::Name) != before.end() || !CardAt(card).data.CheckBingoCombination(line.GridPositions))
            continue;
        before.push_back(line);
        LineDrawn(card, line);
        GoodBingo(card);
    }
    // One daub can complete two lines and raise the count from 3 to 5, so the test isn't for
    // exactly four.
    if(BingoCount(card) < MaxBingoCount) return;
    CardAt(card).isBingo = true;
    CheckUserCardsStates();
}

bool MultiBingoRound::PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number)
{
    auto at = Overlooks() ? std::nullopt : card.Find(number);
    if(!at) return false;
    card.At(*at).numberWasCalled = card.At(*at).clickedPosition = true;
    auto isNew = [&](auto& line) { return std::ranges::find(line.GridPositions, *at) != line.GridPositions.end(); };
    auto isWon = [&](auto& line) { return card.CheckBingoCombination(line.GridPositions); };
    // Complete lines that avoid the new cell were won earlier. With 3 of those and 2 new ones,
    // only one more is added to the top before the count reaches 4.
    auto count = std::ranges::count_if(Lines(), [&](auto& line) { return !isNew(line) && isWon(line); });
    for(auto& line : Lines()) {
        if(count == MaxBingoCount) return true;
        if(!isNew(line) || !isWon(line)) continue;
        ++count;
        AddToTop(other);
    }
    return count == MaxBingoCount;
}

}
