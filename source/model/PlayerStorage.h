#pragma once
#include "model/PlayerData.h"
#include "model/PlayerField.h"

namespace bingo::PlayerStorage {

// How the profile lies on the device: each part under keys of its own, so that a change writes no more than it must.

bool Exists(); // a player has been here before
void Create(PlayerData& data);
void Save(const PlayerFields& fields, PlayerData& data);

// What can't be read starts afresh, and its text is kept aside. Former versions' keys are read where today's are
// missing. The server's file version isn't read: each run learns it anew.
void Load(PlayerData& data);

// Puzzles and patterns are stored by room: they are read for the rooms there are.
void LoadPatterns(PlayerData& data, const std::vector<std::string>& rooms);
void LoadPuzzles(PlayerData& data, const std::vector<std::string>& rooms);

}
