#pragma once
#include "engine/PlayScript.h"

namespace bingo {

using namespace engine;

// Sets the folders that override the shipped resources: first that of the play script, then that of the edition.
void SetLayers(const std::string& edition, const Files::Path& scriptFolder = {});

// Adds this game's own commands to a play script: to prepare the player's state, and to play rounds.
void AddGameWords(PlayScript& script, const Files::Path& scriptFolder);

}
