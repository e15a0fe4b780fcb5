#pragma once
#include "engine/Event.h"

namespace bingo {

// The clock, for features that need no more than that. Times are server-corrected Unix seconds.
class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;

    engine::Event<> LocalDayChanged;
    virtual std::int64_t GetUtcTime() const = 0;
    virtual std::int64_t GetNextLocalDayTime() const = 0;
    virtual int GetTimeMD() const = 0; // month * 100 + day, local
    virtual int GetLocalDaysCount(std::int64_t start) const = 0; // midnights since then

    // The time of a past event, as it was stored. One that lies ahead comes from a wrong clock, and counts as long past.
    std::int64_t Past(std::int64_t stored) const { return stored > GetUtcTime() ? 0 : stored; }
};

}
