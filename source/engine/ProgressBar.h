#pragma once
#include "engine/Collider.h"
#include "engine/Template.h"

namespace engine {

class Sprite;

// Shows a value from 0 to 1: a progress bar, or a slider or scroll bar when it has a thumb that can be dragged.
class ProgressBar : public Component, public TouchListener {
public:
    Event<> changed;

    float Value() const { return value; }
    void SetValue(float next, bool notify = true);

    bool WantsDrag(Vector2) override { return bool(thumb); }
    void OnDragStart() override { MoveToTouch(); }
    void OnDrag(Vector2) override { MoveToTouch(); }
    void OnClick() override { if(thumb) MoveToTouch(); }

protected:
    void OnCreated() override;
    void OnChanged() override { Show(); }

private:
    void Show();
    void MoveToTouch();
    Rect Way() const; // where the thumb's middle can go, in the bar's own space

    float value = 0;
    bool vertical = false; // from the top
    Optional<Sprite> fill;
    Optional<SceneObject> thumb;

    BOOST_DESCRIBE_CLASS(ProgressBar, (Component), (changed), (), (value, vertical, fill, thumb))
};

}
