#include "engine/Collider.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Screen.h"
#include "engine/Widget.h"

namespace engine {

REGISTER(Collider);
REGISTER(TouchTrigger);

void Collider::OnEnabled()
{
    enabledAt = clocks.Unscaled();
    screen.Add(this);
}

void Collider::OnDisabled() { screen.Remove(this); }

Rect Collider::LocalRect() const
{
    if(size.x > 0 && size.y > 0) return Rect::Around(centre, size);
    auto widget = Get<Widget>();
    return widget ? widget->LocalRect() : BoundsBelow(Owner(), Owner());
}

Rect Collider::WorldBounds() const { return IsEnabled() && IsActive() ? Owner().ToWorld() * LocalRect() : Rect(); }

void TouchTrigger::OnCreated() { Owner().GetOrAdd<Collider>(); }

}
