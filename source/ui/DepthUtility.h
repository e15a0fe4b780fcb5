#pragma once
#include "engine/SceneObject.h"

namespace engine { class Drawable; }

namespace bingo {

// Raises an object and all that it contains above what is already open. The order within it stays.
class DepthUtility {
public:
    // Returns the next free depth. With weight 2, one depth stays free above each part.
    static int SetDepth(const engine::SceneObject& root, int depth, int weight);
    static int SetDepthToPanel(engine::Drawable& panel, int value); // 0 is raised to 1
};

}
