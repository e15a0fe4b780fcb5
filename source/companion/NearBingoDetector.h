#pragma once
#include "round/BingoRound.h"

namespace bingo {

// One of the player's cards that could win with a few more calls.
struct ExtraTimeCloseCandidate {
    int CardIndex = 0, CombinationIndex = -1; // CombinationIndex: the line, if it lacks two numbers
    int FirstMissingNumber = 0, SecondMissingNumber = 0;
    bool IsMagicBallSynergy() const { return SecondMissingNumber != 0; } // one number is called, a magic ball daubs the other
};

// Finds cards that are near a bingo. The first line that fits counts. A line with a false daub never fits.
class NearBingoDetector {
public:
    using Lines = std::vector<BingoLine>;
    // The number of a line's only open cell, called or not.
    static std::optional<int> TryGetNearBingo(const CardData& card, const Lines& lines);
    // The same, for a number that wasn't called yet.
    static std::optional<int> TryGetMagicBallNearBingo(const CardData& card, const Lines& lines);
    // A line that lacks two uncalled numbers: a call and a magic ball would complete it.
    static std::optional<ExtraTimeCloseCandidate> TryGetTwoAwayMagicBallSynergyCandidate(const CardData& card, const Lines& lines,
        const std::vector<int>& uncalled, int cardIndex);

    // All such cards at the end of a round.
    static std::vector<ExtraTimeCloseCandidate> GetCandidates(const BingoRound& round, bool hasMagicBalls);
};

}
