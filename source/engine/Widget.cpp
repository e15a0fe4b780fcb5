#include "engine/Widget.h"
#include "engine/Class.h"
#include "engine/Atlas.h"
#include "engine/Panel.h"

namespace engine {

REGISTER(Widget);

void Widget::OnEnabled()
{
    panel = &Panel::For(Owner());
    auto parent = Owner().Parent();
    above = parent ? parent->GetAbove<Widget>() : Ref<Widget>();
    if(above && above->panel != panel) above = {};
    panel->widgets.push_back(this);
    panel->orderChanged = true;
    MarkChanged();
}

void Widget::OnDisabled()
{
    if(panel) {
        std::erase(panel->widgets, this);
        std::erase(panel->changed, this);
        panel->orderChanged = true;
    }
    panel = {};
    changed = false;
}

void Widget::OnMoved()
{
    if(!panel) return;
    if(SceneObject::IsNewParentMove()) Widget::OnDisabled(), Widget::OnEnabled();
    else if(panel->carriedBy != SceneObject::CurrentMove()) MarkChanged();
}

void Widget::MarkChanged()
{
    if(!panel || std::exchange(changed, true)) return;
    panel->changed.push_back(this);
}

void Widget::SetSize(Vector2 value)
{
    if(size == value) return;
    size = value;
    MarkChanged();
}

void Widget::SetDepth(int value)
{
    if(depth == value) return;
    depth = value;
    if(panel) panel->orderChanged = true;
}

void Widget::SetColour(Colour value)
{
    if(colour == value) return;
    colour = value;
    MarkChanged();
}

void Widget::SetAlpha(float value)
{
    if(alpha == value) return;
    alpha = value;
    for(auto& below : GetAllBelow<Widget>()) below->MarkChanged();
}

void Widget::SetPivot(Pivot value)
{
    pivot = value;
    MarkChanged();
}

Vector2 Widget::PivotOffset() const
{
    bool left = pivot == Pivot::Left || pivot == Pivot::TopLeft || pivot == Pivot::BottomLeft;
    bool right = pivot == Pivot::Right || pivot == Pivot::TopRight || pivot == Pivot::BottomRight;
    bool top = pivot == Pivot::Top || pivot == Pivot::TopLeft || pivot == Pivot::TopRight;
    bool bottom = pivot == Pivot::Bottom || pivot == Pivot::BottomLeft || pivot == Pivot::BottomRight;
    return {left ? 0 : right ? 1 : 0.5f, bottom ? 0 : top ? 1 : 0.5f};
}

Rect Widget::LocalRect() const
{
    Vector2 size = Size(), offset = PivotOffset();
    return {-size.x * offset.x, -size.y * offset.y, size.x, size.y};
}

namespace {

Rect Transformed(const Rect& rect, const Matrix& matrix)
{
    Vector2 corners[] = {matrix * Vector2{rect.x, rect.y}, matrix * Vector2{rect.Right(), rect.y}, matrix * Vector2{rect.x, rect.Top()}, matrix * Vector2{rect.Right(), rect.Top()}};
    Vector2 low = corners[0], high = corners[0];
    for(auto& corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}

Rect Widget::RectIn(const SceneObject& space) const { return Transformed(LocalRect(), space.ToWorld().Inverse() * Owner().ToWorld()); }

float Widget::SeenAlpha() const { return above ? alpha * above->SeenAlpha() : alpha; }

bool Widget::IsVisible() const
{
    if(!panel || !IsActive() || SeenAlpha() <= 0.001f) return false;
    if(panel->GetClipping() == Clipping::None) return true;
    return !RectIn(panel->Owner()).Intersection(panel->FinalClipRegion()).IsEmpty();
}

Rect BoundsBelow(const SceneObject& top, const SceneObject& space, bool inactiveToo)
{
    Rect bounds;
    Matrix intoSpace = space.ToWorld().Inverse();
    std::function<void(const SceneObject&)> visit = [&](const SceneObject& object) {
        if(!inactiveToo && !object.IsActiveSelf() && &object != &top) return;
        if(auto widget = object.Get<Widget>()) bounds = bounds.Union(Transformed(widget->LocalRect(), intoSpace * object.ToWorld()));
        for(auto& child : object.Children()) visit(*child);
    };
    visit(top);
    return bounds;
}

}
