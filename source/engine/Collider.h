#pragma once
#include "engine/Component.h"

namespace engine {

// What can be touched has one of these beside its collider. Drags go to the nearest one, there or above, that wants
// them: a list scrolls under whatever lies on it.
class TouchListener {
public:
    virtual ~TouchListener() = default;
    virtual void OnPress(bool /*down*/) {} // up: also when the finger has gone too far to tap
    virtual void OnClick() {}
    virtual void OnDoubleClick() {}
    virtual bool WantsDrag(Vector2 /*way*/) { return false; } // asked once, when the finger has clearly moved
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 /*way since the last one, in the world*/) {}
    virtual void OnDragEnd() {}
};

// Where its object can be touched. A finger need not be more exact than its tip: what is smaller is touched beside it,
// too.
class Collider : public Component {
public:
    static constexpr float Fingertip = 96;
    Vector2 centre, size; // of the object's own space; without a size, its widget's place, or that of all below

    Rect LocalRect() const;
    Rect WorldBounds() const; // nothing while it is off

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Collider, (Component), (centre, size), (), ())
};

// Tells of touches where there is no button: a speech bubble, a cover over something that is switched off.
class TouchTrigger : public Component, public TouchListener {
public:
    Event<> press, release, click, doubleClick;

    void OnPress(bool down) override { down ? press() : release(); }
    void OnClick() override { click(); }
    void OnDoubleClick() override { doubleClick(); }

protected:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(TouchTrigger, (Component), (press, release, click, doubleClick), (), ())
};

}
