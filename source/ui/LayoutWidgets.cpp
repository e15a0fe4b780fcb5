#include "ui/LayoutWidgets.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Log.h"
#include "ui/DepthUtility.h"

namespace bingo {

REGISTER(AnchorSetter);
REGISTER(GlobalGrid);
REGISTER(MinLabelSize);
REGISTER(PanelRelativeParentDepth);
REGISTER(SafeAreaPanel);
REGISTER(Scaler);
REGISTER(UIScaleCopier);
REGISTER(UIReposition);
REGISTER(UIParallax);
REGISTER(UIVerticalTable);

void AnchorSetter::OnFirstFrame()
{
    auto panel = widget->GetPanel();
    if(!panel) return;
    auto stretch = widget->Owner().GetOrAdd<Stretch>();
    stretch->SetTarget(&panel->Owner());
    stretch->SetSides({-8, -8, 8, 8});
}

void GlobalGrid::Reposition()
{
    Vector2 place = Owner().LocalToWorld({startPosition, 0}), step = Owner().LocalToWorld({startPosition + interval, 0}) - place;
    for(auto& element : elements) {
        if(!element || !element->IsActiveSelf()) continue;
        element->SetWorldPosition(place);
        place = place + step;
    }
}

void MinLabelSize::OnFirstFrame()
{
    label->Filled.Add(this, &MinLabelSize::OnFilled);
    Check();
}

void MinLabelSize::Check()
{
    if(label && label->Size().x < minSize) label->SetActive(false);
}

void PanelRelativeParentDepth::OnCreated()
{
    if(auto above = GetAbove<Panel>()) DepthUtility::SetDepthToPanel(*panel, above->Depth() + relativeDepth);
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

void UIScaleCopier::LateUpdate()
{
    Vector3 scale = target->Scale();
    if(std::abs(scale.x - copied.x) <= threshold && std::abs(scale.y - copied.y) <= threshold) return;
    Owner().SetScale(scale);
    copied = scale;
}

void UIReposition::RepositionNow()
{
    if(grid) grid->RepositionLater();
    else if(table) table->RepositionLater();
}

void UIReposition::Reposition()
{
    if(grid) grid->Reposition();
    else if(table) table->Reposition();
    else LogWarning("UIRepositionWrapper on '{}' has no valid reposition component to execute Reposition().", Name());
}

void UIParallax::Update()
{
    if(!scrollView || scrollView->CurrentMomentum() == Vector2()) return;
    float way = scrollView->CurrentMomentum().x * clocks.UnscaledDelta();
    for(auto& layer : layers) {
        Vector3 at = layer.transform->Position();
        at.x = std::clamp(at.x + way * layer.factor, layer.minLocalPositionX, std::max(layer.minLocalPositionX, layer.maxLocalPositionX));
        layer.transform->SetPosition(at);
    }
}

void UIVerticalTable::Place(const std::vector<Ref<SceneObject>>& children)
{
    bool down = direction == Direction::Down;
    float cell = OffsetOf(cellAlignment).y, offset = 0;
    for(auto& child : children) {
        Rect own = BoundsBelow(*child, *child, !hideInactive);
        float scale = child->Scale().y, low = own.y * scale, high = own.Top() * scale;
        float row = std::max(high, 0.f) - std::min(low, 0.f); // the row also contains the child's own origin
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
