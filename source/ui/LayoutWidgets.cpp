#include "ui/LayoutWidgets.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(GlobalGrid);
REGISTER(Scaler);
REGISTER(UIVerticalTable);

void GlobalGrid::Reposition()
{
    Vector2 place = Owner().LocalToWorld({startPosition, 0}), step = Owner().LocalToWorld({startPosition + interval, 0}) - place;
    for(auto& element : elements) {
        if(!element || !element->IsActiveSelf()) continue;
        element->SetWorldPosition(place);
        place = place + step;
    }
}

void Scaler::OnFirstFrame()
{
    if(table) table->Repositioned.Add(this, &Scaler::OnRepositioned);
    Resize();
}

void Scaler::Resize()
{
    Rect size = BoundsBelow(*target, *target);
    if(size.IsEmpty()) return; // there is nothing to fit yet
    float width = std::clamp(reference->Size().x / size.width, 0.f, maxScale);
    float height = std::clamp(reference->Size().y / size.height, 0.f, maxScale);
    switch(scaleMode) {
        case ScaleMode::Width: return target->SetScale(width);
        case ScaleMode::Height: return target->SetScale(height);
        case ScaleMode::Min: return target->SetScale(std::min(width, height));
        case ScaleMode::Max: return target->SetScale(std::max(width, height));
        case ScaleMode::Fill: return target->SetScale({width, height, 1});
    }
    throw std::out_of_range("Scaler::scaleMode");
}

void UIVerticalTable::Place(const std::vector<Ref<SceneObject>>& children)
{
    bool down = direction == Direction::Down;
    float cell = OffsetOf(cellAlignment).y, offset = 0;
    for(auto& child : children) {
        Rect own = BoundsBelow(*child, *child, !hideInactive);
        float scale = child->Scale().y, low = own.y * scale, high = own.Top() * scale;
        float row = std::max(high, 0.f) - std::min(low, 0.f); // with the child's own place
        float spare = high - low - row;
        Vector3 at = child->Position();
        at.y = down ? -offset - high + spare * (1 - cell) - padding.y : offset - low - spare * cell + padding.y;
        child->SetPosition(at);
        offset += row + 2 * padding.y;
    }

    if(children.empty() || pivot == Pivot::TopLeft) return;
    float shift = offset * OffsetOf(pivot).y - (down ? offset : 0);
    for(auto& child : Owner().Children()) {
        if(auto spring = child->Get<SpringPosition>(); spring && spring->IsEnabled()) spring->spring.target.y -= shift;
        else child->SetPosition(child->Position() - Vector3(0, shift));
    }
}

}
