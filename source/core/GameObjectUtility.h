#pragma once
#include "engine/Component.h"

namespace bingo {

class GameObjectUtility {
public:
    static void HideAndDestroy(engine::Ref<engine::SceneObject> object); // it is out of sight at once
    static std::string GetHierarchyPath(const engine::SceneObject& object); // "screen/panel/label"
};

class CoroutineUtility {
public:
    // Calls back after so many seconds of game time, unless the host has gone by then.
    static void Invoke(engine::Component& host, std::function<void()> callback, float delay);
};

}
