#include "ui/DepthUtility.h"
#include "engine/Panel.h"
#include "engine/Particles.h"

namespace bingo {

using namespace engine;

int DepthUtility::SetDepth(const SceneObject& root, int depth, int weight)
{
    struct Holder {
        int depth;
        Ref<Panel> panel;
        Ref<Particles> particles;
    };
    std::vector<Holder> holders;
    for(auto& panel : root.GetAllBelow<Panel>()) holders.push_back({panel->Depth(), panel, {}});
    for(auto& particles : root.GetAllBelow<Particles>()) holders.push_back({particles->SortingOrder(), {}, particles});
    std::stable_sort(holders.begin(), holders.end(), [](auto& a, auto& b) { return a.depth < b.depth; });

    int next = depth;
    for(auto& holder : holders) {
        if(next == 0) next = 1;
        if(holder.panel) SetDepthToPanel(*holder.panel, next);
        else {
            holder.particles->SetUsesSortingOrder(true);
            holder.particles->SetSortingOrder(next);
        }
        next += weight;
    }
    return next;
}

int DepthUtility::SetDepthToPanel(Panel& panel, int value)
{
    if(value == 0) value = 1;
    panel.SetUsesSortingOrder(true);
    panel.SetDepth(value);
    panel.SetSortingOrder(value);
    return value;
}

}
