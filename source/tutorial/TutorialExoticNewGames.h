#pragma once
#include "engine/Task.h"

namespace bingo {

// After his first few rounds the player is shown, once, that there are rooms with rules of their own.
struct TutorialExoticNewGames {
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // in the lobby; true: he has just seen it
};

}
