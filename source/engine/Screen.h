#pragma once
#include "engine/Panel.h"

namespace engine {

class Camera;
class Collider;

// What can be touched has one of these beside its collider. Without a collider of its own, the nearest one above
// hears of drags: a list scrolls under whatever lies on it.
class TouchListener {
public:
    virtual ~TouchListener() = default;
    virtual void OnPress(bool /*down*/) {}
    virtual void OnClick() {}
    virtual void OnDoubleClick() {}
    virtual bool WantsDrag(Vector2 /*way*/) { return false; } // asked once, when the finger has clearly moved
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 /*way since the last one, in the world*/) {}
    virtual void OnDragEnd() {}
};

// Layers by name. Objects on "Hidden" are drawn by no camera.
class Layers {
public:
    static constexpr int Default = 0;
    static int Index(const std::string& name); // a new name gets the next place
};

// The player's screen: what is drawn in which order, and what his finger touches. Units: 1440 high, y up, the origin
// in the middle; the width follows the device.
class Screen {
public:
    static constexpr float Height = 1440;
    Vector2 Size() const { return size; }
    float Ratio() const { return size.x / size.y; }
    void Open();                    // joins the frame of the world
    void SetPixelSize(Vector2 pixels);
    Event<> Resized;

    // ---- Drawing
    void Add(Drawable* drawable);
    void Remove(Drawable* drawable);
    void SortAgain() { unsorted = true; }
    void Add(Camera* camera) { cameras.push_back(camera); }
    void Remove(Camera* camera) { std::erase(cameras, camera); }
    void Layout();
    void Draw();

    // ---- Touches, from the device or a play script. Places are in units.
    void Press(Vector2 at);
    void MoveTo(Vector2 at);
    void Release();
    bool IsPressed() const { return pressed; }
    Vector2 TouchPosition() const { return touch; }
    Ref<SceneObject> ObjectAt(Vector2 at) const; // the topmost that can be touched
    Ref<SceneObject> PressedObject() const { return pressedObject; }
    void HandDragTo(Ref<SceneObject> other); // the finger stays down and drags this one from now on
    Event<SceneObject*, bool> ObjectPressed; // any object, down and up

    void SetIgnoresInput(bool value);
    bool IgnoresInput() const { return ignoresInput; }

    // ---- Keys
    void TypeText(const std::string& text) { if(!ignoresInput) Typed(text); }
    void PressKey(int key) { if(!ignoresInput) KeyPressed(key); }
    Event<const std::string&> Typed;
    Event<int> KeyPressed;                   // SDL's key codes
    void ReleaseBackKey() { backKey = clocksFrame() + 1; }
    bool IsBackKeyReleased() const { return backKey == clocksFrame(); } // in this frame

private:
    friend class Collider;
    static std::uint64_t clocksFrame();
    bool IsBefore(const Drawable& a, const Drawable& b) const;
    template<class F> void Tell(const Ref<SceneObject>& object, const F& call);
    Ref<SceneObject> FindDragTarget(Vector2 way) const;

    Vector2 size{2560, Height};
    std::vector<Drawable*> drawables;
    std::vector<Camera*> cameras;
    std::vector<Collider*> colliders;
    bool unsorted = false;
    Renderer renderer;

    bool ignoresInput = false, pressed = false, dragAsked = false;
    Vector2 touch, pressedAt;
    Ref<SceneObject> pressedObject, dragged;
    double lastClick = -1;
    Ref<SceneObject> lastClicked;
    std::uint64_t backKey = 0;
};

extern Screen screen;

// Sees the panels of its layers. Without any camera, everything but "Hidden" is seen.
class Camera : public Component {
public:
    enum class ClearMode { DepthOnly, SolidColour };
    ClearMode clear = ClearMode::DepthOnly;
    Colour background{31, 22, 84, 255};
    int depth = 0; // later cameras draw over earlier ones
    std::vector<std::string> layers;

    bool Sees(int layer) const;
    Vector2 WorldToViewport(Vector2 point) const; // 0 to 1 from the lower left

protected:
    void OnEnabled() override { screen.Add(this); }
    void OnDisabled() override { screen.Remove(this); }

    BOOST_DESCRIBE_CLASS(Camera, (Component), (clear, background, depth, layers), (), ())
};
BOOST_DESCRIBE_ENUM(Camera::ClearMode, DepthOnly, SolidColour)

// Where its object can be touched: its widget's place, unless it says otherwise. Never smaller than a fingertip.
class Collider : public Component {
public:
    static constexpr float Fingertip = 96;
    Vector2 centre, size; // of the object's own space; without a size, the widget's place

    Rect LocalRect() const;
    Rect WorldBounds() const;

protected:
    void OnEnabled() override { screen.colliders.push_back(this); }
    void OnDisabled() override { std::erase(screen.colliders, this); }

    BOOST_DESCRIBE_CLASS(Collider, (Component), (centre, size), (), ())
};

}
