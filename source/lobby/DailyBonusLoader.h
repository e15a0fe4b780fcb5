#pragma once
#include "engine/Task.h"

namespace bingo {

// What the fair gives each day: the day's gift, a pack of stickers, and a spin of the wheel. Whoever stops in between goes on
// there the next time; the day is done with the spin.
class DailyBonusLoader {
public:
    static bool IsHere(); // what it shows may come in a pack of the season
    static engine::Task<> LoadAsync(engine::CancelToken token);
};

}
