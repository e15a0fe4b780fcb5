#pragma once
#include "engine/Collider.h"
#include "engine/Template.h"

namespace engine {

class Sprite;

// Something to tap. Its face is the sprite on its object or the first one below. Pressed, the face shows its "_pressed"
// picture, and what stands on it sinks with it; a face without such a picture sinks as a whole.
class Button : public Component, public TouchListener {
public:
    Event<> click;
    void ReplaceClick(auto* target, auto operation)
    {
        click = {};
        click.Add(target, operation);
    }

    // A button that is off looks off and can't be tapped. SetEnabled alone keeps its look.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);

    Ref<Sprite> Face() const;
    void SetDefaultColour(Colour value); // of its face
    void ShowNormal();                   // at once, even under the finger

    static Button* Executing() { return executing; } // the button whose click is being handled, if any

    void OnPress(bool down) override;
    void OnClick() override;

protected:
    void OnCreated() override;
    void OnDisabled() override { ShowNormal(); }
    void OnChanged() override;

private:
    void ShowState();

    bool interactable = true;
    std::string disabledPicture; // without one: the face's "_off" picture, or the face in grey
    float sink = 10;             // units

    bool isDown = false;
    mutable Ref<Sprite> face;
    inline static Button* executing = nullptr;

    BOOST_DESCRIBE_CLASS(Button, (Component), (click), (), (interactable, disabledPicture, sink))
};

}
