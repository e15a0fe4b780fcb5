#pragma once
#include "round/Card.h"

namespace bingo {

// A card that some more balls could still win.
struct ExtraTimeCloseCandidate {
    int CardIndex = 0;
    int FirstMissingNumber = 0, SecondMissingNumber = 0;
    bool IsMagicBallSynergy() const { return SecondMissingNumber != 0; } // a call and a magic ball would do it
};

// How near a card is to a bingo. The first line that answers counts; a false daub spoils its line.
class NearBingoDetector {
public:
    using Lines = std::vector<BingoLine>;
    // What the line that lacks only one cell still needs, called or not.
    static std::optional<int> TryGetNearBingo(const CardData& card, const Lines& lines);
    // The same, for a number that wasn't called yet.
    static std::optional<int> TryGetMagicBallNearBingo(const CardData& card, const Lines& lines);
    // A line that lacks two numbers which can still be called.
    static std::optional<ExtraTimeCloseCandidate> TryGetTwoAwayMagicBallSynergyCandidate(const CardData& card, const Lines& lines, const std::vector<int>& uncalled, int cardIndex);
};

}
