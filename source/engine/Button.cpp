/*
 * Keeps a tappable object's look and collider in step with whether it may be used. Changes of
 * state end in ShowState, which sets the face's picture and sinks or greys what lies below. A
 * press changes only the look; a click raises the event.
 */
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace engine {

REGISTER(Button);

void Button::OnCreated()
{
    Owner().GetOrAdd<Collider>();
    Button::OnChanged();
}

void Button::OnChanged()
{
    if(auto collider = Get<Collider>(); collider && !interactable) collider->SetEnabled(false);
    ShowState();
}

Ref<Sprite> Button::Face() const
{
    if(!face) face = GetBelow<Sprite>();
    return face;
}

void Button::SetDefaultColour(Colour value)
{
    if(auto sprite = Face()) sprite->SetColour(value);
}

void Button::SetInteractable(bool value)
{
    if(interactable == value) return;
    interactable = value;
    if(auto collider = Get<Collider>()) collider->SetEnabled(value);
    ShowNormal();
}

void Button::OnPress(bool down)
{
    isDown = down && interactable;
    ShowState();
}

void Button::OnClick()
{
    if(!interactable || !IsEnabled() || executing) return; // one click at a time
    // Held in case a handler destroys this button. The mark is declared later, so it clears
    // executing first, even when a handler throws.
    Held<Button> kept = this;
    struct Mark { ~Mark() { executing = nullptr; } } mark;
    executing = this;
    click();
}

void Button::ShowNormal()
{
    isDown = false;
    ShowState();
}

void Button::ShowState()
{
    auto sprite = Face();
    bool hasPressed = sprite && sprite->HasPressedPicture();
    auto state = !interactable ? Sprite::State::Off : isDown ? Sprite::State::Pressed : Sprite::State::Normal;
    if(sprite) sprite->SetState(state, disabledPicture);
    for(auto& widget : GetAllBelow<Widget>()) {
        // A face with a pressed picture stays in place, since the picture already shows the press.
        if(!hasPressed || widget.Get() != sprite.Get()) widget->SetSunk(isDown ? sink : 0);
        if(auto label = As<Label>(widget)) label->SetGrey(!interactable);
    }
}

}
