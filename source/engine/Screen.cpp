#include "engine/Screen.h"
#include "engine/Class.h"
#include "engine/Atlas.h"
#include "engine/Window.h"
#include "engine/World.h"

namespace engine {

REGISTER(Camera);
REGISTER(Collider);

Screen screen;

namespace {
constexpr float ClearWay = 36;       // a finger that has moved so far drags
constexpr double DoubleClickTime = 0.35;
}

// ---- Layers and cameras

int Layers::Index(const std::string& name)
{
    static std::vector<std::string> names{"Default", "Hidden", "UI", "LoadingScreen"};
    auto found = std::find(names.begin(), names.end(), name);
    if(found == names.end()) found = names.insert(names.end(), name);
    return int(found - names.begin());
}

bool Camera::Sees(int layer) const
{
    if(layer == Layers::Index("Hidden")) return false;
    return layers.empty() || std::any_of(layers.begin(), layers.end(), [layer](auto& name) { return Layers::Index(name) == layer; });
}

Vector2 Camera::WorldToViewport(Vector2 point) const { return {point.x / screen.Size().x + 0.5f, point.y / screen.Size().y + 0.5f}; }

// ---- Drawing

std::uint64_t Screen::clocksFrame() { return clocks.Frame(); }

void Screen::Open()
{
    world.onLayout = [] { screen.Layout(); };
    world.onDraw = [] { screen.Draw(); };
}

void Screen::SetPixelSize(Vector2 pixels)
{
    Pages::SetPixelsPerUnit(pixels.y / Height);
    Vector2 next{Height * pixels.x / pixels.y, Height};
    if(std::exchange(size, next) != next) Resized();
}

void Screen::Add(Drawable* drawable)
{
    drawables.push_back(drawable);
    unsorted = true;
}

void Screen::Remove(Drawable* drawable) { std::erase(drawables, drawable); }

bool Screen::IsBefore(const Drawable& a, const Drawable& b) const
{
    return std::tuple(a.SortingOrder(), a.RenderQueue(), a.Depth()) < std::tuple(b.SortingOrder(), b.RenderQueue(), b.Depth());
}

void Screen::Layout()
{
    for(std::size_t i = 0; i < drawables.size(); ++i) drawables[i]->Layout(); // a notice may bring new ones
    if(std::exchange(unsorted, false)) std::stable_sort(drawables.begin(), drawables.end(), [this](auto a, auto b) { return IsBefore(*a, *b); });
}

void Screen::Draw()
{
    if(!window.IsOpen()) return;
    std::stable_sort(cameras.begin(), cameras.end(), [](auto a, auto b) { return a->depth < b->depth; });
    auto solid = std::find_if(cameras.begin(), cameras.end(), [](auto camera) { return camera->clear == Camera::ClearMode::SolidColour; });
    renderer.Begin(size, solid == cameras.end() ? Colour{18, 13, 53, 255} : (*solid)->background);
    int hidden = Layers::Index("Hidden");
    if(cameras.empty()) {
        for(auto drawable : drawables) if(drawable->Owner().Layer() != hidden) drawable->Draw(renderer);
        return;
    }
    for(auto camera : cameras)
        for(auto drawable : drawables) if(camera->Sees(drawable->Owner().Layer())) drawable->Draw(renderer);
}

// ---- What a finger meets

Rect Collider::LocalRect() const
{
    auto widget = Get<Widget>();
    Rect rect = size.x > 0 && size.y > 0 ? Rect::Around(centre, size) : widget ? widget->LocalRect() : Rect();
    Vector2 scale = Owner().WorldScale();
    Vector2 least{Fingertip / std::max(scale.x, 0.01f), Fingertip / std::max(scale.y, 0.01f)};
    return size.x > 0 ? rect : Rect::Around(rect.Centre(), {std::max(rect.width, least.x), std::max(rect.height, least.y)});
}

Rect Collider::WorldBounds() const
{
    Rect rect = LocalRect();
    Vector2 low = Owner().LocalToWorld({rect.x, rect.y}), high = Owner().LocalToWorld({rect.Right(), rect.Top()});
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

Ref<SceneObject> Screen::ObjectAt(Vector2 at) const
{
    struct Hit { Collider* collider; const Panel* panel; int cameraDepth, depth; float distance; };
    std::optional<Hit> best;
    for(auto collider : colliders) {
        auto& object = collider->Owner();
        Vector2 point = object.WorldToLocal(at);
        Rect rect = collider->LocalRect();
        if(!rect.Contains(point)) continue;
        auto panel = object.GetAbove<Panel>();
        if(!panel || !panel->Shows(panel->Owner().WorldToLocal(at))) continue;
        int cameraDepth = cameras.empty() && panel->Owner().Layer() != Layers::Index("Hidden") ? 0 : INT_MIN;
        for(auto camera : cameras) if(camera->Sees(panel->Owner().Layer())) cameraDepth = std::max(cameraDepth, camera->depth);
        if(cameraDepth == INT_MIN) continue;

        auto widget = object.Get<Widget>();
        // Between two that lie side by side, the enlarged edges of one mustn't win over the other's middle.
        bool inside = !widget || widget->LocalRect().Contains(point);
        Hit hit{collider, panel.Get(), cameraDepth, widget ? widget->Depth() : 0, inside ? 0 : (rect.Centre() - point).Length()};
        auto isAbove = [this](const Hit& a, const Hit& b) {
            if(a.cameraDepth != b.cameraDepth) return a.cameraDepth > b.cameraDepth;
            if(a.panel != b.panel && (IsBefore(*a.panel, *b.panel) || IsBefore(*b.panel, *a.panel))) return IsBefore(*b.panel, *a.panel);
            if((a.distance == 0) != (b.distance == 0)) return a.distance == 0;
            if(a.depth != b.depth) return a.depth > b.depth;
            return a.distance <= b.distance;
        };
        if(!best || isAbove(hit, *best)) best = hit;
    }
    return best ? &best->collider->Owner() : nullptr;
}

// ---- Touches

template<class F> void Screen::Tell(const Ref<SceneObject>& object, const F& call)
{
    if(!object) return;
    for(auto& component : std::vector(object->Components()))
        if(auto listener = dynamic_cast<TouchListener*>(component.Get()); listener && component && component->IsEnabled()) {
            try { call(*listener); }
            catch(...) { LogError("{} failed at a touch: {}", object ? object->Name() : "an object", Describe(std::current_exception())); }
        }
}

void Screen::Press(Vector2 at)
{
    touch = pressedAt = at;
    if(ignoresInput || std::exchange(pressed, true)) return;
    dragAsked = false;
    dragged = {};
    pressedObject = ObjectAt(at);
    if(!pressedObject) return;
    Held<SceneObject> kept = pressedObject;
    ObjectPressed(kept.Get(), true);
    Tell(pressedObject, [](TouchListener& listener) { listener.OnPress(true); });
}

Ref<SceneObject> Screen::FindDragTarget(Vector2 way) const
{
    for(auto object = pressedObject; object; object = object->Parent())
        for(auto& component : object->Components())
            if(auto listener = dynamic_cast<TouchListener*>(component.Get()); listener && component->IsEnabled() && listener->WantsDrag(way)) return object;
    return {};
}

void Screen::MoveTo(Vector2 at)
{
    Vector2 way = at - std::exchange(touch, at);
    if(!pressed || ignoresInput) return;
    if(!dragAsked && (at - pressedAt).Length() > ClearWay) {
        dragAsked = true;
        dragged = FindDragTarget(at - pressedAt);
        Tell(dragged, [](TouchListener& listener) { listener.OnDragStart(); });
        way = at - pressedAt; // nothing of the way is lost
    }
    if(dragged) Tell(dragged, [way](TouchListener& listener) { listener.OnDrag(way); });
}

void Screen::HandDragTo(Ref<SceneObject> other)
{
    Tell(pressedObject, [](TouchListener& listener) { listener.OnPress(false); });
    pressedObject = dragged = other;
    dragAsked = true;
}

void Screen::Release()
{
    if(!std::exchange(pressed, false)) return;
    auto object = std::exchange(pressedObject, {}), wasDragged = std::exchange(dragged, {});
    Held<SceneObject> kept = object;
    if(kept) ObjectPressed(kept.Get(), false);
    Tell(object, [](TouchListener& listener) { listener.OnPress(false); });
    if(wasDragged) return Tell(wasDragged, [](TouchListener& listener) { listener.OnDragEnd(); });
    if(!object || ObjectAt(touch) != object || ignoresInput) return;
    bool twice = lastClicked == object && clocks.Real() - lastClick < DoubleClickTime;
    lastClicked = object, lastClick = clocks.Real();
    Tell(object, [](TouchListener& listener) { listener.OnClick(); });
    if(twice) Tell(object, [](TouchListener& listener) { listener.OnDoubleClick(); });
}

void Screen::SetIgnoresInput(bool value)
{
    if(value) Release(); // whatever was held comes up
    ignoresInput = value;
}

}
