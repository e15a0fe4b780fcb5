#pragma once
#include "core/RewardItems.h"

namespace bingo {

class Game;
class GameFlow;
class RoomsConfig;

// The one-time rewards for a room's complete puzzle and pattern. The coins are the room's own; the
// extras depend on its position in the list of rooms.
namespace CollectionRewards {

RewardItems ForPuzzle(const Game& game, const GameFlow& rooms, const RoomsConfig& config);
RewardItems ForSpecialPattern(const Game& game, const GameFlow& rooms, const RoomsConfig& config);

}

}
