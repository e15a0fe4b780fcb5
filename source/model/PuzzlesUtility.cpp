/*
 * Converts between piece counts, masks and piece codes, including the codes of former puzzles; it
 * keeps no state.
 */
#include "model/PuzzlesUtility.h"

namespace bingo::PuzzlesUtility {

// A count of 3 gives 8 - 1 = 7, the lowest three bits.
int GetMaskByPuzzlesCount(int count) { return (1 << std::clamp(count, 0, FullCollectionPuzzlesCount)) - 1; }
int GetPuzzlesCount(int mask) { return std::popcount(unsigned(mask & AllCollected)); }
bool HasPuzzlePart(int allPuzzles, int puzzlePart) { return (allPuzzles & puzzlePart) == puzzlePart; }

int GetCollectionsCompletedCount(const std::map<std::string, int>& puzzles)
{
    return int(std::count_if(puzzles.begin(), puzzles.end(), [](auto& room) { return room.second >= AllCollected; }));
}

int GetPuzzleCodeByMask(int mask)
{
    if(mask < 1 || mask > AllCollected || !std::has_single_bit(unsigned(mask))) return 0;
    int piece = std::countr_zero(unsigned(mask));
    // Groups hold four pieces: mask 128 is piece 7, so (1 + 1) * 10 + 3 + 1 = 24.
    return (piece / 4 + 1) * 10 + piece % 4 + 1;
}

std::string GetPuzzlePartPrefabName(int mask)
{
    int code = GetPuzzleCodeByMask(mask);
    return code ? fmt::format("Puzzle_{}", code) : "";
}

int GetMaskByOldPuzzle6Code(int code)
{
    // The six masks share no bit and together make 4095, so a complete former puzzle stays
    // complete.
    switch(code) {
    case 11: return 9;
    case 12: return 130;
    case 13: return 260;
    case 21: return 528;
    case 22: return 1056;
    case 23: return 2112;
    default: return 0;
    }
}

}
