#pragma once
#include "engine/Clocks.h"

namespace bingo {

// Lets a developer play rounds at another speed. It does nothing until the developers' panel has been opened in this run.
class DebugManager {
public:
    static void SetTimeScale() { if(IsForced()) engine::clocks.SetScale(forcedTimeScale); }
    static void ResetTimeScale() { if(IsForced()) engine::clocks.SetScale(1); }

    inline static bool wasDebugPanelOpened = false, forceTimeScaleInGame = false;
    inline static float forcedTimeScale = 1;

private:
    static bool IsForced() { return wasDebugPanelOpened && forceTimeScaleInGame; }
};

}
