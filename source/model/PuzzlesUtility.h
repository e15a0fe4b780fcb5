#pragma once
#include "engine/Common.h"

namespace bingo {

// A room's puzzle is a picture of twelve pieces, kept as a mask with one bit for each.
namespace PuzzlesUtility {

inline constexpr int FullCollectionPuzzlesCount = 12;
inline constexpr int AllCollected = (1 << FullCollectionPuzzlesCount) - 1;

int GetMaskByPuzzlesCount(int count); // the first pieces
int GetPuzzlesCount(int mask);
bool HasPuzzlePart(int allPuzzles, int puzzlePart);
int GetCollectionsCompletedCount(const std::map<std::string, int>& puzzles); // by room

// A single piece has a code of two digits, its group and its place there, which names its picture.
int GetPuzzleCodeByMask(int mask);                   // 0 for anything but one piece
std::string GetPuzzlePartPrefabName(int mask);       // "Puzzle_24"; nothing for anything but one piece
int GetMaskByOldPuzzle6Code(int code);               // a former puzzle had six pieces: two of today's each

}

}
