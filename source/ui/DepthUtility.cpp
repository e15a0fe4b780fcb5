#include "ui/DepthUtility.h"
#include "engine/Panel.h"

namespace bingo {

using namespace engine;

int DepthUtility::SetDepth(const SceneObject& root, int depth, int weight)
{
    auto drawn = root.GetAllBelow<Drawable>();
    std::ranges::stable_sort(drawn, {}, [](auto& one) { return one->Depth(); });
    for(auto& one : drawn) depth = SetDepthToPanel(*one, depth) + weight;
    return depth;
}

int DepthUtility::SetDepthToPanel(Drawable& panel, int value)
{
    if(value == 0) value = 1;
    panel.SetUsesSortingOrder(true);
    panel.SetDepth(value);
    panel.SetSortingOrder(value);
    return value;
}

}
