#include "engine/Tween.h"
#include "engine/Clocks.h"
#include "engine/Panel.h"
#include <numbers>

namespace engine {

float Eased(Ease ease, float t)
{
    switch(ease) {
        case Ease::Linear: return t;
        case Ease::In: return 1 - std::sin(std::numbers::pi_v<float> / 2 * (1 - t));
        case Ease::Out: return std::sin(std::numbers::pi_v<float> / 2 * t);
        case Ease::InOut: return (1 - std::cos(std::numbers::pi_v<float> * t)) / 2;
        case Ease::Back: {
            constexpr float Beyond = 1.7f;
            float left = t - 1;
            return 1 + left * left * ((Beyond + 1) * left + Beyond);
        }
        case Ease::Bounce: {
            constexpr float Force = 7.5625f;
            for(auto [end, middle, height] : {std::array{0.3636f, 0.f, 0.f}, {0.7273f, 0.5455f, 0.75f}, {0.9091f, 0.8182f, 0.9375f}})
                if(t < end) return Force * (t - middle) * (t - middle) + height;
            return Force * (t - 0.9546f) * (t - 0.9546f) + 0.984375f;
        }
    }
    return t;
}

void Tween::Start(float newDuration, float newDelay)
{
    duration = newDuration;
    delay = newDelay;
    passed = 0;
    playing = true;
    SetEnabled(true);
}

void Tween::Sample(float factor, bool finished) { OnUpdate(curve ? curve(factor) : Eased(ease, factor), finished); }

void Tween::Complete()
{
    if(!std::exchange(playing, false)) return;
    Sample(1, true);
    Finished();
}

void Tween::Animate()
{
    if(!playing) return;
    passed += unscaled ? clocks.UnscaledDelta() : clocks.Delta();
    if(passed < delay) return;
    float factor = duration > 0 ? (passed - delay) / duration : 1;
    if(style == Style::Once || duration <= 0) return factor >= 1 ? Complete() : Sample(factor);
    float round = std::fmod(factor, style == Style::PingPong ? 2.f : 1.f);
    Sample(round > 1 ? 2 - round : round);
}

namespace {
template<class T, class Value> Ref<T> Towards(SceneObject& object, float duration, Value to, float delay)
{
    auto tween = Tween::Begin<T>(object, duration, delay);
    tween->SetStartToCurrentValue();
    tween->to = to;
    if(duration <= 0 && delay <= 0) tween->Complete();
    return tween;
}
}

Ref<PositionTween> PositionTween::Begin(SceneObject& object, float duration, Vector3 to, float delay) { return Towards<PositionTween>(object, duration, to, delay); }
Ref<WorldPositionTween> WorldPositionTween::Begin(SceneObject& object, float duration, Vector3 to, float delay) { return Towards<WorldPositionTween>(object, duration, to, delay); }
Ref<ScaleTween> ScaleTween::Begin(SceneObject& object, float duration, Vector3 to, float delay) { return Towards<ScaleTween>(object, duration, to, delay); }
Ref<TurnTween> TurnTween::Begin(SceneObject& object, float duration, float to, float delay) { return Towards<TurnTween>(object, duration, to, delay); }
Ref<AlphaTween> AlphaTween::Begin(SceneObject& object, float duration, float to, float delay) { return Towards<AlphaTween>(object, duration, to, delay); }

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

Ref<PathTween> PathTween::Begin(SceneObject& object, float duration, std::vector<Vector3> points, float delay)
{
    auto tween = Tween::Begin<PathTween>(object, duration, delay);
    float way = 0;
    tween->ways.clear();
    for(std::size_t i = 0; i < points.size(); ++i) {
        if(i) way += std::sqrt((points[i] - points[i - 1]).SquaredLength());
        tween->ways.push_back(way);
    }
    tween->points = std::move(points);
    return tween;
}

void PathTween::OnUpdate(float factor, bool)
{
    if(points.empty()) return;
    float way = ways.back() * std::clamp(factor, 0.f, 1.f);
    auto next = std::size_t(std::lower_bound(ways.begin(), ways.end(), way) - ways.begin());
    if(next == 0 || next >= points.size()) return Owner().SetPosition(next == 0 ? points.front() : points.back());
    float share = (way - ways[next - 1]) / std::max(ways[next] - ways[next - 1], 1e-6f);
    Owner().SetPosition(Mix(points[next - 1], points[next], share));
}

}
