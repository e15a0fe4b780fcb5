/*
 * Turns elapsed time into values on a scene object. Animate adds the frame's delta, takes off the
 * delay and divides by the duration; Sample eases that factor and hands it to OnUpdate, which
 * mixes two values or moves along a path. Playing is the same as being enabled: PlayForward
 * enables, and Complete disables before it raises Finished. The end has to be set before
 * JumpIfInstant is called, as that may show it at once.
 */
#include "engine/Tween.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Panel.h"

namespace engine {

REGISTER(PositionTween);
REGISTER(WorldPositionTween);
REGISTER(ScaleTween);
REGISTER(TurnTween);
REGISTER(AlphaTween);
REGISTER(ColourTween);
REGISTER(SizeTween);
REGISTER(PathTween);

float Eased(Ease ease, float t)
{
    float left = 1 - t;
    switch(ease) {
        case Ease::Linear: return t;
        case Ease::In: return t * t;
        case Ease::Out: return 1 - left * left;
        case Ease::InOut: return t * t * (3 - 2 * t);
        case Ease::Back: {
            constexpr float Beyond = 1.7f;
            // Passes 1 before it settles: at t = 0.5 this is 1 - 0.25 * (2.7 * 0.5 - 1.7) =
            // 1.0875.
            return 1 - left * left * ((Beyond + 1) * left - Beyond);
        }
        case Ease::Bounce: {
            struct Fall { float end, lowest, above; }; // the first one takes 1 of 2.75 parts of the time
            // Pieces of one parabola, each shifted to its lowest time and raised. At t = 0.5 the
            // time is 1.375, so the second piece applies: (-0.125)² + 0.75 = 0.765625.
            for(auto fall : {Fall{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}}) {
                float from = t * 2.75f - fall.lowest;
                if(t * 2.75f <= fall.end) return from * from + fall.above;
            }
            return 1;
        }
        case Ease::Hold: return t < 1 ? 0 : 1;
    }
    return t;
}

void Tween::Forget(float newDuration, float newDelay)
{
    duration = newDuration;
    delay = newDelay;
    ease = Ease::Linear;
    style = Style::Once;
    unscaled = false;
    Finished = {};
}

void Tween::PlayForward()
{
    passed = 0;
    isThere = false;
    begun = clocks.Frame();
    SetEnabled(true);
}

void Tween::Sample(float factor, bool finished) { OnUpdate(Eased(ease, factor), finished); }

void Tween::JumpIfInstant()
{
    if(duration > 0 || delay > 0) return;
    // Complete finds this set and doesn't show the end again, but still raises Finished.
    isThere = true;
    Sample(1, true);
}

void Tween::Complete()
{
    if(!IsPlaying()) return;
    // A handler may remove the tween, so it is held until Finished returns. It is disabled first,
    // so that a handler can start it again without being undone here.
    Held<Tween> kept = this;
    SetEnabled(false);
    if(!std::exchange(isThere, true)) Sample(1, true);
    Finished();
}

void Tween::Animate()
{
    if(begun == clocks.Frame()) return; // it begins with the next frame
    passed += unscaled ? clocks.UnscaledDelta() : clocks.Delta();
    if(passed < delay) return;
    float factor = duration > 0 ? (passed - delay) / duration : 1;
    // Without a duration there is nothing to repeat, so Loop and PingPong end here as well.
    if(style == Style::Once || duration <= 0) return factor >= 1 ? Complete() : Sample(factor);
    // At factor 1.25, Loop shows 0.25, and PingPong is on its way back at 0.75.
    float round = std::fmod(factor, style == Style::PingPong ? 2.f : 1.f);
    Sample(round > 1 ? 2 - round : round);
}

// ---- What of an object moves

float AlphaTween::Get() const
{
    if(auto widget = Component::Get<Widget>()) return widget->Alpha();
    auto panel = Component::Get<Panel>();
    return panel ? panel->Alpha() : 1;
}

void AlphaTween::Set(float value)
{
    if(auto widget = Component::Get<Widget>()) widget->SetAlpha(value);
    else if(auto panel = Component::Get<Panel>()) panel->SetAlpha(value);
}

Colour ColourTween::Get() const { return Component::Get<Widget>()->GetColour(); }
void ColourTween::Set(Colour value) { Component::Get<Widget>()->SetColour(value); }

Vector2 SizeTween::Get() const { return Component::Get<Widget>()->Size(); }
void SizeTween::Set(Vector2 value) { Component::Get<Widget>()->SetSize(value); }

Ref<PathTween> PathTween::Begin(SceneObject& object, float duration, std::vector<Vector3> points, float delay)
{
    auto tween = Tween::Begin<PathTween>(object, duration, delay);
    float way = 0;
    tween->ways.clear();
    // Sums the distances: points 3 and then 4 apart give the ways 0, 3 and 7.
    for(std::size_t i = 0; i < points.size(); ++i) {
        if(i) way += std::sqrt((points[i] - points[i - 1]).SquaredLength());
        tween->ways.push_back(way);
    }
    tween->points = std::move(points);
    tween->JumpIfInstant();
    return tween;
}

void PathTween::OnUpdate(float factor, bool)
{
    if(points.empty()) return;
    // Clamped, so an ease that goes beyond 1 stops at the last point.
    float way = ways.back() * std::clamp(factor, 0.f, 1.f);
    // Finds the first point at or beyond the way, so speed follows distance and not the number of
    // points. With ways 0, 3, 7 and factor 0.5, the way is 3.5, `next` is 2 and t is 0.5 / 4 =
    // 0.125.
    auto next = std::size_t(std::lower_bound(ways.begin(), ways.end(), way) - ways.begin());
    if(next == 0 || next >= points.size()) return Owner().SetPosition(next == 0 ? points.front() : points.back());

    // Each point is passed in the direction from its neighbour before to the one after it.
    Vector3 a = points[next - 1], b = points[next];
    Vector3 before = next > 1 ? points[next - 2] : a, after = next + 1 < points.size() ? points[next + 1] : b;
    float t = (way - ways[next - 1]) / std::max(ways[next] - ways[next - 1], 1e-6f);
    Vector3 start = (b - before) * 0.5f, end = (after - a) * 0.5f;
    float left = 1 - t;
    // Both direction terms vanish at t = 0 and t = 1, so the curve meets its points exactly.
    Owner().SetPosition(Mix(a, b, t * t * (3 - 2 * t)) + start * (t * left * left) - end * (t * t * left));
}

}
