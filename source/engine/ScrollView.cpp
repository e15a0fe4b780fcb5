#include "engine/ScrollView.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Panel.h"
#include "engine/ProgressBar.h"
#include "engine/Screen.h"

namespace engine {

REGISTER(ScrollView);
REGISTER(DragScroll);
REGISTER(CentreOnChild);

namespace {
constexpr float Friction = 9;        // of a content that runs on
constexpr float SpringStrength = 8;  // back to where it ends
constexpr float AtRest = 12;         // units a second that nobody sees
constexpr float WheelSpeed = 900;    // units a second for each notch
constexpr double WheelRest = 0.15;   // seconds; a swipe on a touchpad is many small turns, and turns one page
constexpr float Running = 200;       // units a second; a touch on a faster list only stops it
}

Vector2 SpringDampen(Vector2& momentum, float strength, float seconds)
{
    float rate = std::max(strength, 0.01f) / 3, left = std::exp(-rate * seconds);
    Vector2 way = momentum * ((1 - left) / rate);
    momentum = momentum * left;
    return way;
}

// ---- The view

void ScrollView::OnCreated()
{
    panel = &*Get<Panel>();
    if(!Get<Collider>()) {
        auto collider = Owner().Add<Collider>(); // the whole window can be pushed, between the things on it, too
        collider->centre = panel->BaseClipRegion().Centre(), collider->size = panel->BaseClipRegion().Size();
    }
    if(horizontalBar) horizontalBar->changed.Add(this, &ScrollView::OnBarChanged);
    if(verticalBar) verticalBar->changed.Add(this, &ScrollView::OnBarChanged);
}

Vector2 ScrollView::Along(Vector2 way) const
{
    return {movement == Movement::Vertical ? 0 : way.x, movement == Movement::Horizontal ? 0 : way.y};
}

Rect ScrollView::Bounds() const
{
    if(!bounds) {
        bounds = Rect();
        for(auto& child : Owner().Children()) if(child->IsActiveSelf()) bounds = bounds->Union(BoundsBelow(*child, Owner()));
    }
    return *bounds;
}

void ScrollView::MoveBy(Vector2 way)
{
    if(way == Vector2()) return;
    Owner().SetPosition(Owner().Position() + Vector3(way));
    panel->SetClipOffset(panel->ClipOffset() - way);
    if(auto collider = Get<Collider>(); collider && collider->size.x > 0) collider->centre = panel->FinalClipRegion().Centre();
    UpdateScrollbars(false);
    Moved();
}

void ScrollView::ResetPosition()
{
    DisableSpring();
    momentum = {};
    ForgetBounds();
    Rect content = Bounds(), window = panel->FinalClipRegion();
    if(content.IsEmpty()) return;
    Vector2 toStart{window.x - content.x, window.Top() - content.Top()};
    if(content.width <= window.width) toStart.x = panel->ConstrainOffset(content).x;
    MoveBy(Along(toStart));
}

void ScrollView::DisableSpring()
{
    if(auto spring = Get<SpringPanel>()) spring->SetEnabled(false);
}

void ScrollView::RestrictWithinBounds(bool instantly)
{
    if(!restricts) return;
    Vector2 way = Along(panel->ConstrainOffset(Bounds()));
    if(way.Length() < 0.5f) return;
    if(instantly) MoveBy(way);
    else SpringPanel::Begin(Owner(), Owner().Position() + Vector3(way), SpringStrength, std::exchange(momentum, {}));
}

// ---- Its bars

void ScrollView::UpdateScrollbars(bool recalculateBounds)
{
    if(recalculateBounds) ForgetBounds();
    if(!horizontalBar && !verticalBar) return;
    Rect content = Bounds(), window = panel->FinalClipRegion();
    movesBars = true;
    auto show = [this](Optional<ProgressBar>& bar, float passed, float rest) {
        if(!bar) return;
        if(barsOnlyWhenNeeded) bar->SetActive(rest > 1);
        bar->SetValue(rest > 1 ? passed / rest : 0);
    };
    show(horizontalBar, window.x - content.x, content.width - window.width);
    show(verticalBar, content.Top() - window.Top(), content.height - window.height);
    movesBars = false;
}

void ScrollView::OnBarChanged()
{
    if(movesBars) return;
    DisableSpring();
    momentum = {};
    Rect content = Bounds(), window = panel->FinalClipRegion();
    Vector2 way;
    if(horizontalBar) way.x = window.x - content.x - horizontalBar->Value() * (content.width - window.width);
    if(verticalBar) way.y = window.Top() - content.Top() + verticalBar->Value() * (content.height - window.height);
    MoveBy(Along(way));
}

// ---- The finger

bool ScrollView::WantsDrag(Vector2 way)
{
    if(isHeldStill) return false;
    if(!IsEnabled() || movement == Movement::Free) return IsEnabled();
    return movement == Movement::Horizontal ? std::abs(way.x) >= std::abs(way.y) : std::abs(way.y) >= std::abs(way.x);
}

void ScrollView::OnEnabled() { screen.ObjectPressed.Add(this, &ScrollView::OnObjectPressed); }
void ScrollView::OnDisabled() { screen.ObjectPressed.Remove(this, &ScrollView::OnObjectPressed); }

// A finger stops a list that runs, and then doesn't tap what it happens to meet there.
void ScrollView::OnObjectPressed(SceneObject* object, bool down)
{
    auto spring = Get<SpringPanel>();
    Vector2 speed = spring && spring->IsEnabled() ? momentum + spring->spring.speed : momentum;
    if(!down || speed == Vector2()) return;
    while(object && object != &Owner()) object = object->Parent().Get();
    if(!object) return;
    if(speed.Length() > Running) screen.CancelTap();
    momentum = {};
}

void ScrollView::OnDragStart()
{
    DisableSpring();
    ForgetBounds();
    dragging = true;
    momentum = swept = {};
    DragStarted();
}

void ScrollView::OnDrag(Vector2 way)
{
    if(!dragging) return;
    Vector2 scale = Owner().Parent() ? Owner().Parent()->WorldScale() : Vector2{1, 1};
    way = Along({way.x / std::max(scale.x, 0.01f), way.y / std::max(scale.y, 0.01f)});
    Vector2 beyond = panel->ConstrainOffset(Bounds());
    if(restricts && beyond.x * way.x < 0) way.x *= 0.4f; // beyond its end the content follows the finger less
    if(restricts && beyond.y * way.y < 0) way.y *= 0.4f;
    swept = swept + way;
    MoveBy(way);
}

void ScrollView::OnDragEnd()
{
    dragging = false;
    RestrictWithinBounds(false);
    DragFinished();
}

// A wheel that only turns up and down moves a row, too.
bool ScrollView::OnWheel(Vector2 turns)
{
    if(!IsEnabled() || isHeldStill || dragging) return false;
    Vector2 speed = momentum, way = movement == Movement::Horizontal ? Vector2{turns.y - turns.x, 0} : Vector2{-turns.x, -turns.y};
    if(auto pages = GetBelow<CentreOnChild>()) {
        if(clocks.Unscaled() - std::exchange(wheelTurnedAt, clocks.Unscaled()) >= WheelRest) pages->Leaf(way);
        return true;
    }
    OnDragStart();
    Vector2 back = Along(panel->ConstrainOffset(Bounds()));
    if(back.x * way.x + back.y * way.y > 0) MoveBy(back); // otherwise the way back would use the turn up
    momentum = speed + Along(way) * WheelSpeed;
    OnDragEnd();
    return true;
}

void ScrollView::LateUpdate()
{
    float seconds = clocks.UnscaledDelta();
    if(seconds <= 0) return;
    if(dragging) {
        Vector2 speed = std::exchange(swept, {}) * (1 / seconds);
        momentum = momentum * 0.5f + speed * 0.5f;
        if(momentum.Length() < AtRest) momentum = {}; // the finger has stopped, too
        return;
    }
    if(momentum == Vector2()) return;
    MoveBy(SpringDampen(momentum, Friction, seconds));
    if(restricts && Along(panel->ConstrainOffset(Bounds())).Length() > 1) RestrictWithinBounds(false);
    if(momentum.Length() < AtRest) momentum = {};
}

// ---- Springs

bool Spring::Draw(Vector3& at)
{
    if(strength < AtOnce) {
        float seconds = clocks.UnscaledDelta(), rate = strength * 1.5f, left = std::exp(-rate * seconds);
        Vector3 away = at - target, pull = speed + away * rate;
        at = target + (away + pull * seconds) * left;
        speed = (speed - pull * (rate * seconds)) * left;
        if((target - at).SquaredLength() > 1 || speed.SquaredLength() > 60 * 60) return false;
    }
    at = target;
    speed = {};
    return true;
}

template<class T> static Ref<T> BeginSpring(SceneObject& object, Vector3 target, float strength, Vector2 speed = {})
{
    auto moved = object.GetOrAdd<T>();
    if(!moved->IsEnabled()) moved->spring.speed = {};
    moved->spring.speed = moved->spring.speed + speed;
    moved->spring.target = target;
    moved->spring.strength = strength;
    moved->SetEnabled(true);
    return moved;
}

Ref<SpringPanel> SpringPanel::Begin(SceneObject& panel, Vector3 target, float strength, Vector2 speed)
{
    return BeginSpring<SpringPanel>(panel, target, strength, speed);
}

Ref<SpringPosition> SpringPosition::Begin(SceneObject& object, Vector3 target, float strength)
{
    return BeginSpring<SpringPosition>(object, target, strength);
}

void SpringPanel::Move(SceneObject& panel, Vector3 to)
{
    Vector2 way = to - panel.Position();
    if(auto scrollView = panel.Get<ScrollView>()) scrollView->MoveBy(way);
    else if(auto window = panel.Get<Panel>()) window->SetClipOffset(window->ClipOffset() - way);
    panel.SetPosition(to);
}

void SpringPanel::Complete()
{
    Move(Owner(), spring.target);
    SetEnabled(false);
    Finished();
}

void SpringPanel::LateUpdate()
{
    Vector3 at = Owner().Position();
    if(spring.Draw(at)) Complete();
    else Move(Owner(), at);
}

void SpringPosition::LateUpdate()
{
    Vector3 at = Owner().Position();
    bool arrived = spring.Draw(at);
    Owner().SetPosition(at);
    if(!arrived) return;
    SetEnabled(false);
    Finished();
}

// ---- The middle

void CentreOnChild::OnEnabled()
{
    scrollView = GetAbove<ScrollView>();
    if(scrollView) scrollView->DragFinished.Add(this, &CentreOnChild::Recentre);
}

void CentreOnChild::OnDisabled()
{
    if(scrollView) scrollView->DragFinished.Remove(this, &CentreOnChild::Recentre);
}

void CentreOnChild::Recentre()
{
    if(auto nearest = Nearest()) CentreOn(nearest);
}

void CentreOnChild::Leaf(Vector2 way)
{
    auto from = Nearest(), next = from;
    float distance = std::numeric_limits<float>::max();
    for(auto& child : Owner().Children()) {
        if(!from || !child->IsActiveSelf()) continue;
        Vector2 gap = from->Position() - child->Position();
        float ahead = gap.x * way.x + gap.y * way.y;
        if(ahead > 0 && ahead < distance) next = child, distance = ahead;
    }
    CentreOn(next);
}

Ref<SceneObject> CentreOnChild::Nearest() const
{
    if(!scrollView) return {};
    Vector2 momentum = scrollView->CurrentMomentum(), way = SpringDampen(momentum, Friction, 2);
    Vector2 middle = scrollView->Owner().LocalToWorld(scrollView->GetPanel().FinalClipRegion().Centre() - way);
    Ref<SceneObject> nearest;
    float distance = std::numeric_limits<float>::max();
    for(auto& child : Owner().Children()) {
        float away = (Vector2(child->WorldPosition()) - middle).Length();
        if(child->IsActiveSelf() && away < distance) nearest = child, distance = away;
    }
    return nearest;
}

void CentreOnChild::CentreOn(Ref<SceneObject> child, bool instantly)
{
    if(!scrollView || !child) return;
    auto& view = scrollView->Owner();
    Vector2 way = scrollView->Along(scrollView->GetPanel().FinalClipRegion().Centre() - child->To(view) * Vector2());
    auto spring = SpringPanel::Begin(view, view.Position() + Vector3(way), strength, scrollView->CurrentMomentum());
    scrollView->SetMomentum({}); // from now on only the spring moves it
    if(instantly) spring->Complete();
    centred = child;
    Centred(child.Get());
}

}
