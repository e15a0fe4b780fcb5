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

    // Off, it looks so and can't be tapped. (SetEnabled of the component alone keeps the look.)
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);

    Ref<Sprite> Face() const;
    void SetDefaultColour(Colour value); // of its face
    void ShowNormal();                   // at once, whatever the finger does

    static Button* Executing() { return executing; } // while its click is being answered

    void OnPress(bool down) override;
    void OnClick() override;

protected:
    void OnCreated() override;
    void OnDisabled() override { ShowNormal(); }
    void OnChanged() override;

private:
    void ShowState();

    bool interactable = true;
    std::string disabledPicture; // else the face's "_off", or the same in grey
    float sink = 10;             // units

    bool isDown = false;
    mutable Ref<Sprite> face;
    inline static Button* executing = nullptr;

    BOOST_DESCRIBE_CLASS(Button, (Component), (click), (), (interactable, disabledPicture, sink))
};

}
