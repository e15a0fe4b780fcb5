#pragma once
#include "round/Card.h"

namespace bingo {

class BingoConfig;
class Player;

// Who sits at the table with the player: those near him in the ranking, as far as the server has told of any, then others
// with a drawn face. Of the known ones all may sit down, or at most as many as have come.
std::vector<std::shared_ptr<UserData>> SeatOpponents(int count, const BingoConfig& config, bool allKnown);
std::shared_ptr<UserData> SeatPlayer(Ref<Player> player, const BingoConfig& config);

}
