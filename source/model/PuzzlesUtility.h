#pragma once
#include "engine/Common.h"

namespace bingo {

// A room's puzzle is a picture of twelve pieces, kept as a mask with one bit for each.
namespace PuzzlesUtility {

inline constexpr int FullCollectionPuzzlesCount = 12;
inline constexpr int AllCollected = (1 << FullCollectionPuzzlesCount) - 1;

int GetMaskByPuzzlesCount(int count); // a mask of the first pieces
int GetPuzzlesCount(int mask);
bool HasPuzzlePart(int allPuzzles, int puzzlePart);
int GetCollectionsCompletedCount(const std::map<std::string, int>& puzzles); // by room

// The code of a piece has two digits: its group, and its place in the group. It names the picture of the piece.
int GetPuzzleCodeByMask(int mask);                   // 0 unless the mask is a single piece
std::string GetPuzzlePartPrefabName(int mask);       // "Puzzle_24"; empty unless the mask is a single piece
int GetMaskByOldPuzzle6Code(int code);               // former puzzles had six pieces, each worth two of today's

}

}
