#pragma once
#include "engine/Task.h"

namespace bingo {

// Who has played a few rounds is shown, once, that there are rooms with rules of their own.
struct TutorialExoticNewGames {
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // in the lobby; true: he has just seen it
};

}
