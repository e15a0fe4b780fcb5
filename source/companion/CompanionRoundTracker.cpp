#include "companion/CompanionRoundTracker.h"
#include "companion/NearBingoDetector.h"
#include "round/ClassicRound.h"

namespace bingo {

void CompanionRoundTracker::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    isClassic = dynamic_cast<ClassicRound*>(round.Get());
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

bool CompanionRoundTracker::WinsWith(int number) const
{
    return isClassic && std::ranges::any_of(round->Cards(), [&](auto& card) { return !card.IsLocked() && NearBingoDetector::TryGetNearBingo(card.data, round->Lines()) == number; });
}

bool CompanionRoundTracker::IsClose(bool hasMagicBalls) const
{
    auto& uncalled = round->UncalledNumbers();
    return isClassic && std::ranges::any_of(round->Cards(), [&](auto& card) {
        if(card.IsLocked()) return false;
        auto missing = NearBingoDetector::TryGetMagicBallNearBingo(card.data, round->Lines());
        return (missing && std::ranges::find(uncalled, *missing) != uncalled.end()) || (hasMagicBalls && NearBingoDetector::HasMagicBallSynergy(card.data, round->Lines(), uncalled));
    });
}

}
