#pragma once
#include "engine/Task.h"

namespace bingo {

// The popups of the daily bonus, one after the other: the gift, a pack of stickers, and the wheel. A player who stops
// in between can continue later on the same day.
class DailyBonusLoader {
public:
    // Auto: without the player's request; failures stay silent. Manual: the player has asked for it; failures are shown.
    // Tutorial: the very first gift, which doesn't wait for the server.
    enum class Mode { Auto, Manual, Tutorial };

    static bool IsHere(); // false: its pack isn't downloaded yet
    static engine::Task<> LoadAsync(Mode mode, engine::CancelToken token);
};

}
