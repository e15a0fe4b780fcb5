#pragma once
#include "engine/Task.h"

namespace bingo {

// What the fair gives each day: the day's gift, a pack of stickers, and a spin of the wheel. Whoever stops in between goes on
// there the next time, as long as it is the same day.
class DailyBonusLoader {
public:
    // Auto comes by itself, and quietly. Manual was asked for, and tells why there is nothing. Tutorial is the first gift ever, which
    // waits for nobody.
    enum class Mode { Auto, Manual, Tutorial };

    static bool IsHere(); // what it shows may come in a pack of the season
    static engine::Task<> LoadAsync(Mode mode, engine::CancelToken token);
};

}
