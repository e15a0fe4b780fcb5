#pragma once
#include "engine/Component.h"

namespace engine {

// A component that wants to hear of touches on its object's collider. Drags go to the nearest listener, there or above, that
// wants them: a list scrolls under whatever lies on it.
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
    virtual bool OnWheel(Vector2 /*turns*/) { return false; } // true: nobody above hears of it
};

// The area in which its object can be touched. If it is smaller than a fingertip, touches right beside it count, too.
class Collider : public Component {
public:
    static constexpr float Fingertip = 96;
    Vector2 centre, size; // in the object's space; without a size: its widget, else everything below it

    Rect LocalRect() const;
    Rect WorldBounds() const; // empty while it is disabled
    double EnabledAt() const { return enabledAt; } // on the unscaled clock

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    double enabledAt = 0;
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
