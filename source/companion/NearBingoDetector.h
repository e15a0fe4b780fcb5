#pragma once
#include "round/BingoRound.h"

namespace bingo {

// One of the player's cards that some more calls could win.
struct ExtraTimeCloseCandidate {
    int CardIndex = 0, CombinationIndex = -1; // the line, if it lacks two
    int FirstMissingNumber = 0, SecondMissingNumber = 0;
    bool IsMagicBallSynergy() const { return SecondMissingNumber != 0; } // a call does one, a magic ball the other
};

// How near a card is to a bingo. The first line that answers counts; a false daub spoils its line.
class NearBingoDetector {
public:
    using Lines = std::vector<BingoLine>;
    // What the line that lacks only one cell still needs, called or not.
    static std::optional<int> TryGetNearBingo(const CardData& card, const Lines& lines);
    // The same, for a number that wasn't called yet.
    static std::optional<int> TryGetMagicBallNearBingo(const CardData& card, const Lines& lines);
    // A line lacks two numbers that can still be called: a call and a magic ball would do it.
    static std::optional<ExtraTimeCloseCandidate> TryGetTwoAwayMagicBallSynergyCandidate(const CardData& card, const Lines& lines, const std::vector<int>& uncalled, int cardIndex);

    // All such cards at the end of a round.
    static std::vector<ExtraTimeCloseCandidate> GetCandidates(const BingoRound& round, bool hasMagicBalls);
};

}
