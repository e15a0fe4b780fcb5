#pragma once
#include "engine/PlayScript.h"

namespace bingo {

using namespace engine;

// What lies over the shipped resources: first what a play script brings, then the edition's screens.
void SetLayers(const std::string& edition, const Files::Path& scriptFolder = {});

// What a play script can say of this game, beside what it can say of any: what it needs, and how somebody plays.
void AddGameWords(PlayScript& script, const Files::Path& scriptFolder);

}
