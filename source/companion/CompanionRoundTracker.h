#pragma once
#include "companion/assist/MagicBallAssist.h"
#include "round/BingoRound.h"

namespace bingo {

// Watches how the player fares in a round: what he overlooks, how quick he is by the clock on the wall, how close a card comes,
// what he wins. Of bingos it only knows those of the usual rules.
class CompanionRoundTracker : public Object {
public:
    static constexpr float QuickDaubWindow = 2.5f, InstantBingoWindow = 2; // seconds after the call, and after the power-up
    static constexpr int QuickRun = 3;

    explicit CompanionRoundTracker(Held<MagicBallAssist> magicBall) : magicBall(magicBall) {}
    void Watch(Ref<BingoRound> newRound);
    RoundSnapshot Finish() const; // how a round of the usual rules went

    // ---- For who speaks meanwhile
    Event<int, int> NearMiss; // card, number: nothing else is missing, it wasn't called yet, and the owl throws no ball
    Event<> QuickDaubs;       // so many numbers in a run
    void LookAt(int firstCard, int count) { firstInView = firstCard, countInView = count; } // the others are out of view
    int FindOverlooked(float seconds, bool isInView = true) const; // the number that has waited longest, and at least so long; 0: none
    bool WinsWith(int number) const; // on one of his cards
    bool IsClassic() const { return isClassic; }

private:
    struct Call {
        int number;
        double calledAt;
        bool isDaubed = false;
    };
    struct Counts {
        int quickDaubs = 0, quickRun = 0, quickRunsOf2 = 0, quickRunsOf3 = 0; // each call ends a run
        int reactions = 0, readyClaims = 0, claims = 0, instantUses = 0, instantClaims = 0;
        double reactionSeconds = 0, claimSeconds = 0, lastInstantAt = -InstantBingoWindow * 2;
    };
    void OnNumberWasCalled(int number);
    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);
    void OnCalledNumberWasMarked(int card, int number);
    void OnCellDaubedByPowerup(int card, int number) { missed.erase({card, number}); }
    void OnCellWasDaubed(int card);
    void OnBingoIsReady(int card);
    void OnCardBingo(int card, int place);
    void OnPowerUpWasUsed(PowerUpType type);
    void CountReaction(int number);
    int CountRuns(int length) const; // of numbers that he has daubed at all

    Held<MagicBallAssist> magicBall;
    Ref<BingoRound> round;
    bool isClassic = false;
    bool isOwlsBall = false; // a ball of the owl's made the daub that is being followed
    int firstInView = 0, countInView = 4; // cards
    int run = 0; // of quick daubs, over the calls
    Counts counts;
    std::vector<Call> calls; // that the player had something to daub at
    std::set<std::pair<int, int>> missed; // card, number
    std::set<int> claimedCards;
    std::map<int, int> nearMisses;  // number that a card lacks
    std::map<int, double> readySince; // cards with a bingo to claim
    std::vector<int> places;
};

}
