#include "engine/ProgressBar.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "engine/Sprite.h"

namespace engine {

REGISTER(ProgressBar);

void ProgressBar::OnCreated()
{
    if(thumb) Owner().GetOrAdd<Collider>();
    if(fill && fill->GetFill() == SpriteFill::None) fill->SetFill(vertical ? SpriteFill::Vertical : SpriteFill::Horizontal);
    Show();
}

void ProgressBar::SetValue(float next, bool notify)
{
    next = std::isfinite(next) ? std::clamp(next, 0.f, 1.f) : 0;
    if(value == next) return;
    value = next;
    Show();
    if(notify) changed();
}

Rect ProgressBar::Way() const
{
    auto widget = Get<Widget>();
    Rect way = widget ? widget->LocalRect() : Rect::Around({}, {100, 100});
    auto knob = thumb ? thumb->Get<Widget>() : Ref<Widget>();
    Vector2 size = knob ? knob->Size() : Vector2();
    return Rect::Around(way.Centre(), {std::max(way.width - size.x, 1.f), std::max(way.height - size.y, 1.f)});
}

void ProgressBar::Show()
{
    if(fill) fill->SetFillAmount(value);
    if(!thumb) return;
    Rect way = Way();
    Vector3 at = thumb->Position();
    (vertical ? at.y : at.x) = vertical ? way.Top() - way.height * value : way.x + way.width * value;
    thumb->SetPosition(at);
}

void ProgressBar::MoveToTouch()
{
    Vector2 at = Owner().WorldToLocal(screen.TouchPosition());
    Rect way = Way();
    SetValue(vertical ? (way.Top() - at.y) / way.height : (at.x - way.x) / way.width);
}

}
