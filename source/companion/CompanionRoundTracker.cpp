#include "companion/CompanionRoundTracker.h"
#include "companion/NearBingoDetector.h"

namespace bingo {

void CompanionRoundTracker::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    time = 0;
    quickRun = lastMarked = 0;
    nearCards.clear();
    round->Events.NumberWasCalled.Add(this, &CompanionRoundTracker::OnNumberWasCalled);
    round->Events.CalledNumberWasMarked.Add(this, &CompanionRoundTracker::OnCalledNumberWasMarked);
    round->Events.CellWasDaubed.Add(this, &CompanionRoundTracker::OnCellWasDaubed);
}

void CompanionRoundTracker::OnCalledNumberWasMarked(int, int number)
{
    if(std::exchange(lastMarked, number) == number) return; // on his other cards
    quickRun = time - calledAt[std::size_t(number)] <= QuickDaubWindow ? quickRun + 1 : 0;
    if(quickRun == QuickRun) QuickDaubs();
}

void CompanionRoundTracker::OnCellWasDaubed(int card)
{
    auto& one = round->Cards()[std::size_t(card)];
    if(one.IsLocked() || nearCards.contains(card) || round->HasBingo(one.data, false)) return;
    auto missing = NearBingoDetector::TryGetMagicBallNearBingo(one.data, round->Lines());
    if(!missing) return;
    nearCards.insert(card);
    NearMiss(card, *missing);
}

template<class Visit> void CompanionRoundTracker::VisitMissed(const Visit& visit) const
{
    for(auto& card : round->Cards()) {
        if(card.IsLocked()) continue;
        for(int number : card.data.GetNumbers())
            if(auto& cell = card.data.At(*card.data.Find(number)); cell.numberWasCalled && !cell.clickedPosition) visit(number);
    }
}

int CompanionRoundTracker::FindOverlooked(float seconds) const
{
    int longest = 0;
    float since = time - seconds;
    VisitMissed([&](int number) {
        if(calledAt[std::size_t(number)] > since) return;
        longest = number;
        since = calledAt[std::size_t(number)];
    });
    return longest;
}

int CompanionRoundTracker::CountMissed() const
{
    int count = 0;
    VisitMissed([&](int) { ++count; });
    return count;
}

}
