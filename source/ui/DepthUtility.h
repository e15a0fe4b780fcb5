#pragma once
#include "engine/SceneObject.h"

namespace engine { class Panel; }

namespace bingo {

// Moves everything that draws by depth below an object above what is already open, in its own order.
class DepthUtility {
public:
    // Returns the next free depth. With weight 2 every holder leaves one depth free above itself. "Canvases" are
    // drawn by panels here; the flag stands for who passes it.
    static int SetDepth(const engine::SceneObject& root, int depth, int weight, bool processCanvases = false, bool fixPanelsWithDefaultLayer = false);
    static int SetDepthToPanel(engine::Panel& panel, int value); // 0 is raised to 1
};

}
