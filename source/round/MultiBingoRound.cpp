#include "round/MultiBingoRound.h"

namespace bingo {

MultiBingoRound::MultiBingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider)
    : BingoRound(setup, cardProvider, ballsProvider), bingoCounts(Cards().size()), drawn(Cards().size(), std::vector<bool>(Lines().size())) {}

bool MultiBingoRound::EndsCard(int card)
{
    ++bingoCounts[std::size_t(card)];
    return false; // a daub can bring two at once: both count
}

void MultiBingoRound::FollowDaub(int card)
{
    for(std::size_t i = 0; InPlay() && i < Lines().size(); ++i) {
        if(drawn[std::size_t(card)][i] || !CardAt(card).data.CheckBingoCombination(Lines()[i].GridPositions)) continue;
        drawn[std::size_t(card)][i] = true;
        LineDrawn(card, Lines()[i]);
        GoodBingo(card);
    }
    if(BingoCount(card) < MaxBingoCount) return;
    CardAt(card).isBingo = true;
    CheckUserCardsStates();
}

bool MultiBingoRound::PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number)
{
    auto at = Overlooks() ? std::nullopt : card.Find(number);
    if(!at) return false;
    card.At(*at).numberWasCalled = card.At(*at).clickedPosition = true;
    int complete = 0;
    for(auto& line : Lines()) {
        if(!card.CheckBingoCombination(line.GridPositions)) continue;
        ++complete;
        if(std::ranges::find(line.GridPositions, *at) != line.GridPositions.end()) AddToTop(other); // by this number
    }
    return complete >= MaxBingoCount;
}

}
