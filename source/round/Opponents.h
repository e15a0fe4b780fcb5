#pragma once
#include "round/Card.h"

namespace bingo {

class BingoConfig;
class Player;

// Who sits at the table with the player: those near him in the ranking, as far as the server has told of any, then others
// with a drawn face.
std::vector<std::shared_ptr<UserData>> SeatOpponents(int count, const BingoConfig& config);
std::shared_ptr<UserData> SeatPlayer(Ref<Player> player, const BingoConfig& config);

}
