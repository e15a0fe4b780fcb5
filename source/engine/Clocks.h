#pragma once
#include "engine/Common.h"

namespace engine {

// The game's clocks, in seconds since the start. They move once a frame, all together, so that everything
// in a frame sees the same time. Every wait names its clock.
class Clocks {
public:
    double Game() const { return game; }         // scaled; stands still at scale 0
    double Unscaled() const { return unscaled; } // the frames' own time, without long stalls
    double Real() const { return real; }         // as a watch beside the game would show it

    float Delta() const { return delta; }
    float UnscaledDelta() const { return unscaledDelta; }
    std::uint64_t Frame() const { return frame; }

    float Scale() const { return scale; }
    void SetScale(float value) { scale = value > 0 ? value : 0; }

    // The device's own time, 100 ns ticks since the year 1, UTC. Follows Real() when the clock is stepped.
    std::int64_t UtcTicks() const;

    // A stepped clock moves only by what Advance is told: tests and headless runs are the same each time.
    void Step(std::int64_t utcTicksAtStart);
    bool IsStepped() const { return stepped; }

    void Advance(double seconds); // the next frame begins

private:
    double game = 0, unscaled = 0, real = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::uint64_t frame = 0;
    bool stepped = false;
    std::int64_t start = 0;
};

extern Clocks clocks;

}
