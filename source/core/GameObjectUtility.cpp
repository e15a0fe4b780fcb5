/*
 * Removes scene objects, names their place in the hierarchy and runs delayed callbacks.
 */
#include "core/GameObjectUtility.h"

namespace bingo {

using namespace engine;

void GameObjectUtility::HideAndDestroy(Ref<SceneObject> object)
{
    object->SetActive(false);
    object->Destroy();
}

std::string GameObjectUtility::GetHierarchyPath(const SceneObject& object)
{
    auto parent = object.Parent();
    return parent ? GetHierarchyPath(*parent) + "/" + object.Name() : object.Name();
}

// The callback is taken by value, so the routine owns it after Invoke has returned.
static Routine Later(std::function<void()> callback, float delay)
{
    co_await Seconds(delay);
    if(callback) callback();
}

void CoroutineUtility::Invoke(Component& host, std::function<void()> callback, float delay)
{
    host.StartRoutine(Later(std::move(callback), delay));
}

}
