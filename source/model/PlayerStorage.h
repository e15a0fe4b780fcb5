#pragma once
#include "model/PlayerData.h"
#include "model/PlayerField.h"

namespace bingo::PlayerStorage {

// Stores the profile on the device. Each part has keys of its own, so that a change writes only what it must.

bool Exists(); // false before the first start
void Create(PlayerData& data);
void Save(const PlayerFields& fields, PlayerData& data);

// A part that can't be read comes from its earlier copy, else it starts afresh. Keys of former versions are read where today's
// are missing. The server's file version isn't read: each run learns it anew.
void Load(PlayerData& data);

// Puzzles and patterns are stored by room, so loading them takes the names of the rooms.
void LoadPatterns(PlayerData& data, const std::vector<std::string>& rooms);
void LoadPuzzles(PlayerData& data, const std::vector<std::string>& rooms);

}
