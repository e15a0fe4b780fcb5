#pragma once
#include "engine/Clocks.h"

namespace bingo {

// Lets a developer watch the rounds faster or slower than they are played.
class DebugManager {
public:
    static inline std::optional<float> ForcedTimeScale;

    static void SetTimeScale() { if(ForcedTimeScale) engine::clocks.SetScale(*ForcedTimeScale); }
    static void ResetTimeScale() { if(ForcedTimeScale) engine::clocks.SetScale(1); }
};

}
