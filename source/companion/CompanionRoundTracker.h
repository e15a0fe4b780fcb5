#pragma once
#include "companion/assist/MagicBallAssist.h"
#include "round/BingoRound.h"

namespace bingo {

// Measures how the player fares in a round: what he overlooks, how fast he is in real time, how close his cards come to a bingo and
// what he wins. It knows the bingos of the usual rules only.
class CompanionRoundTracker : public Object {
public:
    static constexpr float QuickDaubWindow = 2.5f, InstantBingoWindow = 2; // seconds after the call, and after the power-up
    static constexpr int QuickRun = 3;

    explicit CompanionRoundTracker(Held<MagicBallAssist> magicBall) : magicBall(magicBall) {}
    void Watch(Ref<BingoRound> newRound);
    RoundSnapshot Finish() const; // for rounds of the usual rules only

    // ---- For the owl's words during the round
    Event<int, int> NearMiss; // card, number: a bingo lacks only this uncalled number, and the owl throws no ball
    Event<> QuickDaubs;       // the player has daubed QuickRun numbers quickly, one after the other
    void LookAt(int firstCard, int count) { firstInView = firstCard, countInView = count; } // the other cards are out of view
    int FindOverlooked(float seconds, bool isInView = true) const; // the number that has waited longest; 0: none
    bool WinsWith(int number) const; // on one of the player's cards
    bool IsClassic() const { return isClassic; }

private:
    struct Call {
        int number;
        double calledAt;
        bool isDaubed = false;
    };
    struct Counts {
        int quickDaubs = 0, quickRun = 0, quickRunsOf2 = 0, quickRunsOf3 = 0; // a call ends a quickRun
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
    int CountRuns(int length) const; // runs of called numbers that the player has daubed

    Held<MagicBallAssist> magicBall;
    Ref<BingoRound> round;
    bool isClassic = false;
    bool isOwlsBall = false; // the current daub comes from one of the owl's balls
    int firstInView = 0, countInView = 4; // which cards the player sees
    int run = 0; // quick daubs in a row, also over several calls
    Counts counts;
    std::vector<Call> calls; // only numbers that the player had to daub
    std::set<std::pair<int, int>> missed; // card, number
    std::set<int> claimedCards;
    std::map<int, int> nearMisses;    // card, the number that it lacks
    std::map<int, double> readySince; // card, since when it has a bingo to claim
    std::vector<int> places;
};

}
