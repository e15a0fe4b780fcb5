#pragma once
#include "engine/Drawing.h"
#include "engine/Event.h"

namespace engine {

class Camera;
class Collider;
class Drawable;
class SceneObject;

// The player's screen: what is drawn in which order, and what his finger touches. Units: 1440 high, y up, the origin
// in the middle; the width follows the device. A window of another shape than any phone keeps free bands at its sides.
class Screen {
public:
    static constexpr float Height = 1440, Narrowest = 4 / 3.f, Widest = 20 / 9.f;
    Vector2 Size() const { return size; }
    float Ratio() const { return size.x / size.y; }
    void Open(); // joins the frame of the world
    void SetPixelSize(Vector2 pixels, bool maySoonChange = false); // of the window
    Vector2 PixelSize() const { return pixelSize; }
    Event<> Resized;

    // ---- Drawing
    int patience = 0; // frames that something new may stay unseen while its pictures are drawn; 0: the game waits
    bool IsPreparing() const { return framesWaited > 0 && framesWaited <= patience; } // something new isn't seen yet
    void Add(Drawable* drawable);
    void Remove(Drawable* drawable);
    void SortAgain() { unsorted = true; }
    void Add(Camera* camera) { cameras.push_back(camera); }
    void Remove(Camera* camera) { std::erase(cameras, camera); }
    bool Sees(int layer) const;
    void Layout();
    void Draw();
    float DrawnPixels() const { return renderer.DrawnPixels(); } // in the last frame; all others hadn't changed

    // ---- Touches, from the device or a play script. Places are in units.
    void Press(Vector2 at);
    void MoveTo(Vector2 at);
    void Release();
    void TurnWheel(Vector2 turns); // over what lies under the mouse
    void CancelTap(); // the touch only stops a movement
    bool IsPressed() const { return pressed; }
    Vector2 TouchPosition() const { return touch; }
    void Add(Collider* collider) { colliders.push_back(collider); }
    void Remove(Collider* collider) { std::erase(colliders, collider); }
    Ref<SceneObject> ObjectAt(Vector2 at); // the topmost that can be touched
    Ref<SceneObject> SeenAt(Vector2 at);   // the same; nothing if it wasn't on the screen yet when the finger came down
    // Many people tap everything twice. Their second tap doesn't mean what the first one has brought under the finger: it does nothing.
    bool IsHabit(Vector2 at);
    bool IsClickedAgain() const; // this frame brings a click on the object that was clicked just before
    void HandDragTo(Ref<SceneObject> other); // the finger stays down and drags this one from now on

    // ---- What is touched, for objects that watch all of it
    Event<SceneObject*, bool> ObjectPressed; // down and up
    Event<SceneObject*> ObjectClicked, ObjectDoubleClicked;
    Event<SceneObject*, Vector2> ObjectDragged;
    Event<> Touched; // a finger comes down, wherever

    // ---- One switch for all input; it isn't counted. A button that is held comes up without a tap.
    void SetIgnoresInput(bool value);
    bool IgnoresInput() const { return ignoresInput; }

    // ---- Keys
    void TypeText(const std::string& text) { if(!ignoresInput) Typed(text); }
    void ComposeText(const std::string& text) { if(!ignoresInput) Composed(text); }
    void PressKey(int key) { if(!ignoresInput) KeyPressed(key); }
    Event<const std::string&> Typed;
    Event<const std::string&> Composed; // text that the system's input method is still composing
    Event<int> KeyPressed;              // SDL's key codes; Ctrl+C is SDLK_COPY, and so on
    void BeginTyping(const Rect& where); // the system's input method stays beside it
    void EndTyping();
    void ReleaseBackKey() { backKeyComes = true; }
    bool IsBackKeyReleased() const { return backKeyReleased; } // in this frame

private:
    void BeginFrame();
    void ReadDevice();
    Vector2 FromDevice(unsigned windowId, int x, int y) const;
    void SortDrawables();
    int CameraOf(int layer) const;
    template<class F> void Tell(const Ref<SceneObject>& object, const F& call);
    Ref<SceneObject> FindDragTarget(Vector2 way) const;

    Vector2 size{2560, Height}, pixelSize{1280, 720};
    Rect area{0, 0, 1280, 720}; // of the window's pixels
    std::optional<double> sharpenAt;
    std::vector<Drawable*> drawables; // null where one has left
    std::vector<Camera*> cameras;
    std::vector<Collider*> colliders;
    bool unsorted = false;
    int framesWaited = 0;
    Renderer renderer;

    bool ignoresInput = false, pressed = false, held = false, canTap = false, dragAsked = false, hasJustTapped = false;
    int clicks = 0; // on the same object, one right after the other
    Vector2 touch, pressedAt;
    Ref<SceneObject> pressedObject, dragged, lastClicked;
    double lastClick = -1;
    Vector2 lastClickAt;
    bool backKeyComes = false, backKeyReleased = false;
};

extern Screen screen;

}
