#pragma once
#include "engine/SceneObject.h"

namespace engine { class Drawable; }

namespace bingo {

// Moves everything that draws by depth below an object above what is already open, in its own order.
class DepthUtility {
public:
    // Returns the next free depth. With weight 2 every holder leaves one depth free above itself.
    static int SetDepth(const engine::SceneObject& root, int depth, int weight);
    static int SetDepthToPanel(engine::Drawable& panel, int value); // 0 is raised to 1
};

}
