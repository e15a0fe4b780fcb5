#pragma once
#include "engine/Collider.h"
#include "engine/Template.h"

namespace engine {

class Panel;
class ProgressBar;

// The way that a momentum covers in so many seconds; afterwards the momentum is what is left of it. The higher
// the strength, the sooner it comes to rest.
Vector2 SpringDampen(Vector2& momentum, float strength, float seconds);

// Lets the player scroll what lies on the panel of its object: the panel moves one way, its window the other. When he lets
// go, the content runs on. Beyond its end it comes back softly.
class ScrollView : public Component, public TouchListener {
public:
    enum class Movement { Horizontal, Vertical, Free };
    Event<> DragStarted, DragFinished;
    Event<> Moved;

    Panel& GetPanel() const { return *panel; }
    Vector2 Along(Vector2 way) const; // the part of `way` in the directions in which it scrolls
    Rect Bounds() const; // of the content, in the panel's space
    void ForgetBounds() { bounds.reset(); } // the content has changed

    Vector2 CurrentMomentum() const { return momentum; } // units a second; exactly 0 at rest
    void SetMomentum(Vector2 value) { momentum = value; }
    void MoveBy(Vector2 way);
    void ResetPosition();  // the content's beginning
    void DisableSpring();
    void SetHeldStill(bool value) { isHeldStill = value; } // the player can't move it; the game still can
    void RestrictWithinBounds(bool instantly);
    void UpdateScrollbars(bool recalculateBounds);

    bool WantsDrag(Vector2 way) override;
    void OnDragStart() override;
    void OnDrag(Vector2 way) override;
    void OnDragEnd() override;
    bool OnWheel(Vector2 turns) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void LateUpdate() override;

private:
    void OnObjectPressed(SceneObject* object, bool down);
    void OnBarChanged();

    Movement movement = Movement::Horizontal;
    bool isHeldStill = false;
    bool restricts = true, barsOnlyWhenNeeded = true;
    Optional<ProgressBar> horizontalBar, verticalBar;

    Ref<Panel> panel;
    Vector2 momentum, swept;
    double wheelTurnedAt = -1;
    mutable std::optional<Rect> bounds;
    bool dragging = false, movesBars = false;

    BOOST_DESCRIBE_CLASS(ScrollView, (Component), (), (), (movement, restricts, barsOnlyWhenNeeded, horizontalBar, verticalBar))
};
BOOST_DESCRIBE_ENUM(ScrollView::Movement, Horizontal, Vertical, Free)

// Takes drags for a scroll view that isn't above it.
class DragScroll : public Component, public TouchListener {
public:
    void SetScrollView(Ref<ScrollView> value) { scrollView = value; }
    bool WantsDrag(Vector2 way) override { return scrollView && scrollView->IsEnabled() && scrollView->WantsDrag(way); }
    void OnDragStart() override { if(scrollView) scrollView->OnDragStart(); }
    void OnDrag(Vector2 way) override { if(scrollView) scrollView->OnDrag(way); }
    void OnDragEnd() override { if(scrollView) scrollView->OnDragEnd(); }
    bool OnWheel(Vector2 turns) override { return scrollView && scrollView->OnWheel(turns); }

protected:
    void OnCreated() override { Owner().GetOrAdd<Collider>(); }

private:
    Optional<ScrollView> scrollView;
    BOOST_DESCRIBE_CLASS(DragScroll, (Component), (), (), (scrollView))
};

// Pulls something to a place. It starts softly, or goes on at the speed that it had, and arrives without swinging.
struct Spring {
    static constexpr float AtOnce = std::numeric_limits<float>::max(); // as a strength
    Vector3 target, speed;
    float strength = 10;
    bool Draw(Vector3& at); // for the length of a frame; true when it has arrived
};

// Scrolls a panel softly to a place.
class SpringPanel : public Component {
public:
    static constexpr float AtOnce = Spring::AtOnce;
    static Ref<SpringPanel> Begin(SceneObject& panel, Vector3 target, float strength, Vector2 speed = {});
    static void Move(SceneObject& panel, Vector3 to); // at once; its window stays
    void Complete(); // jumps to the end
    Event<> Finished;
    Spring spring;

protected:
    void LateUpdate() override;
};

// Pulls an object to a place in its parent's space.
class SpringPosition : public Component {
public:
    static Ref<SpringPosition> Begin(SceneObject& object, Vector3 target, float strength);
    Event<> Finished;
    Spring spring;

protected:
    void LateUpdate() override;
};

// Keeps one child in the middle of its scroll view: the nearest after a drag, or the one that is asked for.
class CentreOnChild : public Component {
public:
    Event<SceneObject*> Centred;
    void CentreOn(Ref<SceneObject> child, bool instantly = false);
    void Recentre(); // on the nearest
    void Leaf(Vector2 way); // to the next one when the content moves this way
    Ref<SceneObject> Nearest() const; // the child nearest to where the momentum carries the middle
    Ref<SceneObject> CentredObject() const { return centred; }
    Ref<ScrollView> GetScrollView() const { return scrollView; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<ScrollView> scrollView;
    Ref<SceneObject> centred;
    float strength = 8;
    BOOST_DESCRIBE_CLASS(CentreOnChild, (Component), (), (), (strength))
};

}
