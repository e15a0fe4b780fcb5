#include "engine/Button.h"
#include "engine/Class.h"

namespace engine {

REGISTER(Button);

void Button::OnCreated()
{
    if(!Get<Collider>()) Owner().Add<Collider>();
    if(auto found = Face()) picture = found->PictureName();
    if(!interactable) ShowState();
}

void Button::OnDisabled()
{
    isDown = false;
    Sink(false);
}

Ref<Sprite> Button::Face() const
{
    if(!face) face = GetBelow<Sprite>();
    return face;
}

void Button::SetInteractable(bool value)
{
    if(interactable == value) return;
    interactable = value;
    if(!value) isDown = false;
    if(auto collider = Get<Collider>()) collider->SetEnabled(value);
    ShowState();
}

void Button::OnPress(bool down)
{
    if(!interactable) return;
    isDown = down;
    ShowState();
}

void Button::OnClick()
{
    if(!interactable || executing) return; // one answer at a time
    Held<Button> kept = this;
    struct Mark { ~Mark() { executing = nullptr; } } mark;
    executing = this;
    Answer();
}

void Button::ShowState()
{
    Sink(isDown);
    auto sprite = Face();
    if(!sprite || picture.empty()) return;
    auto off = !disabledPicture.empty() ? disabledPicture : sprite->HasPicture(picture + "_off") ? picture + "_off"
        : picture == "btn_primary" || picture == "btn_secondary" ? "btn_disabled" : "";
    bool hasPressed = sprite->HasPicture(picture + "_pressed");
    sprite->SetPicture(!interactable && !off.empty() ? off : isDown && hasPressed ? picture + "_pressed" : picture);
    sprite->SetEffect(!interactable && off.empty() ? Effect::Grey : Effect::None);
}

void Button::Sink(bool down)
{
    if(isSunk == down || !HasOwner()) return;
    isSunk = down;
    for(auto& child : Owner().Children()) child->SetPosition(child->Position() + Vector3(0, down ? -sink : sink));
}

}
