/*
 * Enters enabled widgets in their panel's list and notes there what the next picture needs. A new
 * size or colour asks for a new fill, a new place or alpha only for a new copy of the mesh; either
 * way the widget's spot is queued once. A new depth asks for sorting instead. The widget that
 * fades this one is remembered, and looked up again when the shared families count has changed.
 */
#include "engine/Widget.h"
#include "engine/Class.h"
#include "engine/Panel.h"
#include "engine/Screen.h"

namespace engine {

REGISTER(Widget);

// ---- On its panel

namespace {

// True if the first widget met down some branch of active objects is already on a panel. A branch
// isn't followed beyond its first widget.
bool IsSeenBelow(const SceneObject& object)
{
    for(auto& child : object.Children()) {
        if(!child->IsActiveSelf()) continue;
        auto widget = child->Get<Widget>();
        if(widget ? bool(widget->GetPanel()) : IsSeenBelow(*child)) return true;
    }
    return false;
}

}

// Mostly a whole object comes or goes. If only its widget does, another widget fades the objects below from now on.
void Widget::OnEnabled()
{
    Join(Panel::For(Owner()));
    if(IsSeenBelow(Owner())) ++families, MarkBelow();
}

void Widget::OnDisabled()
{
    Leave();
    if(IsActive() && !Owner().IsDestroyed()) ++families, MarkBelow();
}

void Widget::Join(Panel& next)
{
    panel = &next;
    spot = int(panel->widgets.size());
    panel->widgets.push_back(this);
    panel->unsorted = true;
    copied = false;
    // families starts at 1, so 0 forces a new search for the widget above.
    aboveKnownAt = 0;
    knownDepth = depth, knownAlpha = alpha;
    MarkChanged();
}

void Widget::Leave()
{
    if(!panel) return;
    // The slot stays as a gap, so that the spots of the other widgets remain right.
    panel->widgets[std::size_t(spot)] = nullptr;
    panel->mesh.Blank(firstQuad, quads);
    // With 8 slots, the panel is to be sorted once left reaches 5, as 5 > 4.
    if(++panel->left > panel->widgets.size() / 2) panel->unsorted = true;
    firstQuad = quads = 0;
    panel = nullptr;
    marked = false;
}

Ref<Panel> Widget::GetPanel() const { return panel; }

void Widget::OnMoved()
{
    if(!panel) return;
    // Under another parent the panel or the order in it may differ, so it joins anew even if the
    // panel is the same.
    if(SceneObject::IsNewParentMove()) Leave(), Join(Panel::For(Owner()));
    else if(panel->carriedBy != SceneObject::CurrentMove()) moving = true, MarkCopied();
}

void Widget::MarkChanged()
{
    filled = false;
    MarkCopied();
}

void Widget::MarkCopied()
{
    if(panel && !std::exchange(marked, true)) panel->changed.push_back(spot);
}

// ---- What is said of it

void Widget::OnChanged()
{
    MarkChanged();
    TellOthers();
}

void Widget::TellOthers()
{
    // The exchange comes first, so the known depth is brought up to date without a panel, too.
    if(std::exchange(knownDepth, depth) != depth && panel) panel->unsorted = true;
    if(std::exchange(knownAlpha, alpha) != alpha && HasOwner()) MarkBelow();
}

void Widget::MarkBelow()
{
    Owner().ForEachBelow([](const SceneObject& object) {
        for(auto& component : object.Components())
            if(auto widget = dynamic_cast<Widget*>(component.Get())) widget->MarkCopied();
    });
}

void Widget::SetSize(Vector2 value)
{
    if(size == value) return;
    size = value;
    MarkChanged();
}

void Widget::SetDepth(int value)
{
    depth = value;
    TellOthers();
}

void Widget::SetColour(Colour value)
{
    if(colour == value) return;
    colour = value;
    MarkChanged();
}

void Widget::SetAlpha(float value)
{
    alpha = value;
    TellOthers();
}

void Widget::SetSunk(float units)
{
    if(sunk == units) return;
    sunk = units;
    MarkCopied();
}

// ---- Where it is

Vector2 OffsetOf(Pivot pivot)
{
    switch(pivot) {
    case Pivot::Left: return {0, 0.5f};
    case Pivot::Right: return {1, 0.5f};
    case Pivot::Top: return {0.5f, 1};
    case Pivot::Bottom: return {0.5f, 0};
    case Pivot::TopLeft: return {0, 1};
    case Pivot::TopRight: return {1, 1};
    case Pivot::BottomLeft: return {0, 0};
    case Pivot::BottomRight: return {1, 0};
    case Pivot::Centre: break;
    }
    return {0.5f, 0.5f};
}

// A size of 100 by 100 with the pivot TopLeft, offset {0, 1}, gives x 0, y -100: the rectangle
// hangs below the object's place.
Rect Widget::LocalRect() const
{
    Vector2 room = Size(), offset = PivotOffset();
    return {-room.x * offset.x, -room.y * offset.y, room.x, room.y};
}

Rect Widget::RectIn(const SceneObject& space) const { return Owner().To(space) * LocalRect(); }

// Needs a panel. The sinking is taken off last, so it counts in the panel's units, whatever the
// widget's own scale.
Matrix Widget::PlaceInPanel() const
{
    Matrix place = Owner().To(panel->Owner());
    place.y -= sunk;
    return place;
}

// ---- What is seen of it

float Widget::SeenAlpha() const
{
    // The alphas are multiplied up the chain: 0.5 below 0.5 below 0.8 gives 0.2. The panel's own
    // alpha isn't in it; IsVisible adds that.
    if(std::exchange(aboveKnownAt, families) != families) {
        auto parent = Owner().Parent();
        above = panel && parent && &panel->Owner() != &Owner() ? parent->GetAbove<Widget>() : Ref<Widget>();
        if(above && above->panel != panel) above = {}; // the panel is faded as a whole
    }
    return above ? alpha * above->SeenAlpha() : alpha;
}

Colour Widget::SeenTint() const
{
    Colour tint = Tint();
    float seen = SeenAlpha();
    // A seen alpha of 0.5 and a tint alpha of 128 give about 0.25.
    return seen == 1 ? tint : tint.WithAlpha(seen * float(tint.a) / 255);
}

bool Widget::IsVisible() const
{
    if(!panel || SeenAlpha() * panel->SeenAlpha() <= 0.001f || !screen.Sees(panel->Owner().Layer())) return false;
    return panel->ShowsAnyOf(RectIn(panel->Owner()));
}

namespace {

// The top object counts even when inactive; below it, an inactive child is left out with its whole
// branch unless inactiveToo is set.
void AddBounds(const SceneObject& object, const Matrix& place, bool inactiveToo, Rect& bounds)
{
    if(auto widget = object.Get<Widget>()) bounds = bounds.Union(place * widget->LocalRect());
    for(auto& child : object.Children())
        if(inactiveToo || child->IsActiveSelf()) AddBounds(*child, place * child->ToParent(), inactiveToo, bounds);
}

}

Rect BoundsBelow(const SceneObject& top, const SceneObject& space, bool inactiveToo)
{
    Rect bounds;
    AddBounds(top, top.To(space), inactiveToo, bounds);
    return bounds;
}

}
