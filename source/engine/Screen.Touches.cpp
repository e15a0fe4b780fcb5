#include "engine/Collider.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/World.h"

namespace engine {

namespace {

constexpr float DragWay = 36; // a finger that has gone so far drags
constexpr float TapWay = 80;  // and one that has gone so far doesn't tap any more
constexpr double DoubleClickTime = 0.4;
constexpr double HabitTime = 0.3; // who has seen something new needs longer to tap it
constexpr double WaitTime = 2;    // who hasn't tapped for so long has waited for what comes
constexpr float HabitWay = 160;   // a careless second tap lands so far from the first

struct Hit {
    SceneObject* object;
    std::tuple<int, int, float> front; // camera, panel, widget
    bool exact;                        // else only a fingertip beside it
    bool small;                        // hardly larger than a fingertip itself
    float distance;
};

// How far in front an object is among what its panel draws: its own widget, or just behind the first one below.
float PlaceOn(Panel& panel, const SceneObject& object)
{
    if(auto widget = object.Get<Widget>()) return float(panel.PlaceOf(*widget));
    float lowest = std::numeric_limits<float>::max();
    for(auto& widget : object.GetAllBelow<Widget>())
        if(int place = panel.PlaceOf(*widget); place >= 0) lowest = std::min(lowest, float(place));
    return lowest == std::numeric_limits<float>::max() ? -1 : lowest - 0.5f;
}

bool IsAbove(const SceneObject& object, const SceneObject& other) // in the hierarchy
{
    for(auto above = other.Parent(); above; above = above->Parent()) if(above == &object) return true;
    return false;
}

// What a frame has drawn is seen from the next one on.
double SeenSince(const SceneObject& object)
{
    return std::max(object.Get<Collider>()->EnabledAt(), Panel::For(object).FirstDrawnAt()) + clocks.UnscaledDelta();
}

void Report(std::exception_ptr failure) { LogError("a touch was answered by a failure: {}", Describe(failure)); }

}

Ref<SceneObject> Screen::ObjectAt(Vector2 at)
{
    if(!Rect::Around({}, size).Contains(at)) return {};
    SortDrawables();
    std::vector<Hit> hits;
    for(auto collider : colliders) {
        auto& object = collider->Owner();
        Vector2 scale = object.WorldScale();
        if(scale.x < 0.01f || scale.y < 0.01f) continue;
        Rect rect = collider->LocalRect();
        Vector2 point = object.WorldToLocal(at), tip{Collider::Fingertip / scale.x, Collider::Fingertip / scale.y};
        if(!Rect::Around(rect.Centre(), {std::max(rect.width, tip.x), std::max(rect.height, tip.y)}).Contains(point)) continue;

        auto widget = object.Get<Widget>();
        auto& panel = Panel::For(object);
        if(widget && (!widget->GetPanel() || widget->SeenAlpha() <= 0.001f)) continue;
        if(panel.SeenAlpha() <= 0.001f || !panel.Shows(panel.Owner().WorldToLocal(at))) continue;
        int camera = CameraOf(panel.Owner().Layer());
        auto place = std::find(drawables.begin(), drawables.end(), &panel);
        if(camera == INT_MIN || place == drawables.end()) continue;
        hits.push_back({&object, {camera, int(place - drawables.begin()), PlaceOn(panel, object)}, rect.Contains(point),
            std::min(rect.width / tip.x, rect.height / tip.y) < 2, (rect.Centre() - point).Length()});
    }
    if(hits.empty()) return {};

    auto isBehind = [](const Hit& a, const Hit& b) { return a.front < b.front; };
    auto top = *std::max_element(hits.begin(), hits.end(), isBehind);
    if(top.exact) return top.object;

    // The finger is only beside the topmost object. One that it really touches counts first, unless that is
    // only the ground on which the topmost lies.
    std::erase_if(hits, [&](const Hit& hit) {
        bool onOther = std::get<0>(hit.front) != std::get<0>(top.front) || std::get<1>(hit.front) != std::get<1>(top.front);
        return onOther || (hit.exact && (!hit.small || IsAbove(*hit.object, *top.object)));
    });
    auto isFurther = [](const Hit& a, const Hit& b) { return a.exact != b.exact ? b.exact : a.distance > b.distance; };
    return std::max_element(hits.begin(), hits.end(), isFurther)->object;
}

Ref<SceneObject> Screen::SeenAt(Vector2 at)
{
    auto object = ObjectAt(at);
    return object && patience > 0 && clocks.Unscaled() <= SeenSince(*object) ? nullptr : object;
}

// ---- One finger

template<class F> void Screen::Tell(const Ref<SceneObject>& object, const F& call)
{
    if(!object) return;
    for(auto& component : std::vector(object->Components())) {
        auto listener = dynamic_cast<TouchListener*>(component.Get());
        if(!listener || !component || !component->IsEnabled()) continue;
        try { call(*listener); }
        catch(...) { Report(std::current_exception()); }
    }
}

bool Screen::IsHabit(Vector2 at)
{
    if(!hasJustTapped || clocks.Unscaled() - lastClick > WaitTime || (at - lastClickAt).Length() >= HabitWay) return false;
    auto isRecent = [](double time) { return std::abs(clocks.Unscaled() - time) < HabitTime; };
    auto there = ObjectAt(lastClickAt);
    if(there && there == lastClicked) return false;
    return isRecent(lastClick) || (there && isRecent(SeenSince(*there)));
}

bool Screen::IsClickedAgain() const { return clicks > 1 && lastClick == clocks.Unscaled(); }

void Screen::Press(Vector2 at)
{
    touch = pressedAt = at;
    if(ignoresInput || std::exchange(pressed, true)) return;
    canTap = true;
    dragAsked = false;
    Touched.RaiseGuarded(Report);
    if(IsHabit(at)) {
        ++clicks;
        return;
    }
    pressedObject = SeenAt(at);
    if(!pressedObject) return;
    hasJustTapped = false;
    ObjectPressed.RaiseGuarded(Report, pressedObject.Get(), true);
    held = canTap;
    if(held) Tell(pressedObject, [](TouchListener& listener) { listener.OnPress(true); });
}

void Screen::CancelTap()
{
    canTap = false;
    if(std::exchange(held, false)) Tell(pressedObject, [](TouchListener& listener) { listener.OnPress(false); });
}

Ref<SceneObject> Screen::FindDragTarget(Vector2 way) const
{
    for(auto object = pressedObject; object; object = object->Parent())
        for(auto& component : object->Components()) {
            auto listener = dynamic_cast<TouchListener*>(component.Get());
            if(listener && component->IsEnabled() && listener->WantsDrag(way)) return object;
        }
    return {};
}

void Screen::MoveTo(Vector2 at)
{
    Vector2 way = at - std::exchange(touch, at);
    if(!pressed || !pressedObject || way == Vector2()) return;
    float gone = (at - pressedAt).Length();
    if(!dragAsked && gone > DragWay) {
        dragAsked = true;
        dragged = FindDragTarget(at - pressedAt);
        if(dragged) CancelTap();
        Tell(dragged, [](TouchListener& listener) { listener.OnDragStart(); });
        way = at - pressedAt; // the way so far counts, too
    }
    if(gone > TapWay) CancelTap();
    if(pressedObject) ObjectDragged.RaiseGuarded(Report, pressedObject.Get(), way);
    Tell(dragged, [way](TouchListener& listener) { listener.OnDrag(way); });
}

void Screen::HandDragTo(Ref<SceneObject> other)
{
    CancelTap();
    pressedObject = dragged = other;
    dragAsked = true;
}

void Screen::Release()
{
    if(!std::exchange(pressed, false)) return;
    bool wasHeld = std::exchange(held, false);
    auto object = std::exchange(pressedObject, {}), wasDragged = std::exchange(dragged, {});
    if(!object && clicks == 2) lastClick = clocks.Unscaled(); // some people tap three times; who taps on and on waits for what has come
    if(object) ObjectPressed.RaiseGuarded(Report, object.Get(), false);
    if(wasHeld) Tell(object, [](TouchListener& listener) { listener.OnPress(false); });
    Tell(wasDragged, [](TouchListener& listener) { listener.OnDragEnd(); });
    if(!canTap || !object || ObjectAt(touch) != object) return;

    bool isAgain = lastClicked == object && clocks.Unscaled() - lastClick < DoubleClickTime && (touch - lastClickAt).Length() < TapWay;
    clicks = isAgain ? clicks + 1 : 1;
    hasJustTapped = true;
    lastClicked = object;
    lastClick = clocks.Unscaled(), lastClickAt = touch;
    ObjectClicked.RaiseGuarded(Report, object.Get());
    Tell(object, [](TouchListener& listener) { listener.OnClick(); });
    if(clicks % 2 || !object) return;
    ObjectDoubleClicked.RaiseGuarded(Report, object.Get());
    Tell(object, [](TouchListener& listener) { listener.OnDoubleClick(); });
}

void Screen::TurnWheel(Vector2 turns)
{
    bool isDone = ignoresInput || pressed;
    for(auto object = ObjectAt(touch); object && !isDone; object = object->Parent())
        Tell(object, [&](TouchListener& listener) { isDone = isDone || listener.OnWheel(turns); });
}

void Screen::SetIgnoresInput(bool value)
{
    if(value) {
        canTap = false;
        Release();
    }
    ignoresInput = value;
}

}
