/*
 * Keeps an on/off value, shows it through a mark and a sprite's picture, and tells its
 * subscribers. Changes go through SetValue, which also switches off the rest of a group; one that
 * nobody hears is remembered in `untold` until the first frame.
 */
#include "engine/Toggle.h"
#include "engine/Class.h"
#include "engine/Sprite.h"

namespace engine {

REGISTER(Toggle);

void Toggle::OnCreated()
{
    Owner().GetOrAdd<Collider>();
    if(startsActive) SetValue(true);
    Show();
}

void Toggle::OnFirstFrame()
{
    if(untold) loop.Post([self = Ref<Toggle>(this)] { if(self && self->untold) self->Tell(); });
}

void Toggle::OnClick()
{
    if(group == 0 || !value) SetValue(!value); // the one that is on in a group stays on
}

void Toggle::SetValue(bool next, bool notify)
{
    if(value == next) return;
    value = next;
    Show();
    // A copy is walked, since a handler may enable or disable toggles and so change `all`.
    if(value && group)
        for(auto other : std::vector(all))
            if(other != this && other->group == group) other->SetValue(false, notify);
    if(notify) Tell();
}

void Toggle::Tell()
{
    untold = !changed.HasSubscribers();
    if(untold) return;
    // Restores the former `current` on leaving, so nested changes don't lose the outer toggle.
    struct Mark { Toggle* before; ~Mark() { current = before; } } mark{std::exchange(current, this)};
    Held<Toggle> kept = this;
    changed();
}

void Toggle::Show()
{
    if(mark) mark->SetActive(value);
    auto& picture = value ? onPicture : offPicture;
    if(auto sprite = GetBelow<Sprite>(); sprite && !picture.empty()) sprite->SetPicture(picture);
}

}
