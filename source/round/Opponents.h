#pragma once
#include "round/Card.h"

namespace bingo {

class BingoConfig;
class Player;

// The player's opponents: first real players near him in the ranking, if the server has sent any, then invented ones.
// allKnown: take all real players, even if they are more than `count`.
std::vector<std::shared_ptr<UserData>> SeatOpponents(int count, const BingoConfig& config, bool allKnown);
std::shared_ptr<UserData> SeatPlayer(Ref<Player> player, const BingoConfig& config);

}
