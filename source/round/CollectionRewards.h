#pragma once
#include "core/RewardItems.h"

namespace bingo {

class Game;
class GameFlow;
class RoomsConfig;

// What a room pays once for its complete puzzle, and for its pattern: coins of its own, and something more, by its place
// among the rooms.
namespace CollectionRewards {

RewardItems ForPuzzle(const Game& game, const GameFlow& rooms, const RoomsConfig& config);
RewardItems ForSpecialPattern(const Game& game, const GameFlow& rooms, const RoomsConfig& config);

}

}
