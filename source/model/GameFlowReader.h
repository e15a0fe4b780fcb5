#pragma once
#include "model/GameFlow.h"

namespace bingo {

// The shipped list of lobbies and system scenes:
//   <root><Lobby name="BingoLobby"><Scene ID="BingoLobby" name="BingoLobby"/></Lobby><Scene ID="Start" name="Start"/></root>
engine::Held<GameFlow> ReadGameFlow(const std::string& xml);

}
