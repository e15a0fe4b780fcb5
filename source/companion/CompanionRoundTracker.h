#pragma once
#include "round/BingoRound.h"

namespace bingo {

// Watches how the player fares in a round: what he overlooks, how quick he is, how close a card comes. Of bingos it only
// knows those of the usual rules.
class CompanionRoundTracker : public Object {
public:
    static constexpr float QuickDaubWindow = 2.5f; // seconds after the call
    static constexpr int QuickRun = 3;

    void Watch(Ref<BingoRound> newRound);
    void Update(float seconds) { time += seconds; }
    Event<int, int> NearMiss; // card, number: nothing else is missing, and it wasn't called yet. Once a card
    Event<> QuickDaubs;       // so many numbers in a run
    int FindOverlooked(float seconds) const; // the number that has waited longest, and at least so long; 0: none
    int CountMissed() const;                 // called numbers that stand open on cards still in play
    bool WinsWith(int number) const;         // on one of his cards
    bool IsClose(bool hasMagicBalls) const;  // some more calls could win a card

private:
    template<class Visit> void VisitMissed(const Visit& visit) const;
    void OnNumberWasCalled(int number) { calledAt[std::size_t(number)] = time; }
    void OnCalledNumberWasMarked(int, int number);
    void OnCellWasDaubed(int card);

    Ref<BingoRound> round;
    bool isClassic = false;
    std::array<float, CardData::Numbers + 1> calledAt{};
    std::set<int> nearCards;
    float time = 0;
    int quickRun = 0, lastMarked = 0;
};

}
