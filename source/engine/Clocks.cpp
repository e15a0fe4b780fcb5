#include "engine/Clocks.h"
#include <ctime>

namespace engine {

Clocks clocks;

namespace {
constexpr std::int64_t TicksPerSecond = 10'000'000;
constexpr std::int64_t UnixEpochTicks = 621'355'968'000'000'000;
constexpr double LongestFrame = 0.1; // after a stall the game goes on without a jump
}

std::int64_t Clocks::UtcTicks() const
{
    if(stepped) return start + std::int64_t(real * TicksPerSecond);
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return UnixEpochTicks + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
}

void Clocks::Step(std::int64_t utcTicksAtStart)
{
    stepped = true;
    start = utcTicksAtStart;
    setenv("TZ", "UTC", 1); // so that midnight is the same on every machine
    tzset();
}

void Clocks::Advance(double seconds)
{
    ++frame;
    real += seconds;
    unscaledDelta = float(std::min(seconds, LongestFrame));
    delta = unscaledDelta * scale;
    unscaled += unscaledDelta;
    game += delta;
}

}
