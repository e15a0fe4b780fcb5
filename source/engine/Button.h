#pragma once
#include "engine/Screen.h"
#include "engine/Sprite.h"

namespace engine {

// Something to tap. Its face is the sprite on its object or the first one below; pressed, the face shows its
// "_pressed" picture and what stands on it sinks with it.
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

    static Button* Executing() { return executing; } // while its click is being answered

    void OnPress(bool down) override;
    void OnClick() override;

protected:
    void OnCreated() override;
    void OnDisabled() override;
    virtual void Answer() { click(); }

private:
    void ShowState();
    void Sink(bool down);

    bool interactable = true;
    std::string disabledPicture; // else its "_off", or the same in grey
    float sink = 10;             // units

    bool isDown = false, isSunk = false;
    std::string picture;
    mutable Ref<Sprite> face;
    inline static Button* executing = nullptr;

    BOOST_DESCRIBE_CLASS(Button, (Component), (click), (), (interactable, disabledPicture, sink))
};

}
