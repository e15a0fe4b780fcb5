#pragma once
#include "engine/Component.h"

namespace engine {

enum class Ease { Linear, In, Out, InOut, Back, Bounce }; // Back goes a little too far and returns
BOOST_DESCRIBE_ENUM(Ease, Linear, In, Out, InOut, Back, Bounce)
float Eased(Ease ease, float factor);

// Carries something of its object from one value to another. Beginning again uses the same component.
class Tween : public Component {
public:
    enum class Style { Once, Loop, PingPong };

    Event<> Finished; // of a Once

    template<std::derived_from<Tween> T> static Ref<T> Begin(SceneObject& object, float duration, float delay = 0)
    {
        auto tween = object.GetOrAdd<T>();
        tween->Start(duration, delay);
        return tween;
    }

    void SetEase(Ease value) { ease = value; }
    void SetCurve(std::function<float(float)> value) { curve = std::move(value); } // in place of the ease; may leave 0 to 1
    void SetStyle(Style value) { style = value; }
    void SetUnscaled(bool value) { unscaled = value; } // goes on while the game time stands still

    void Sample(float factor, bool finished = false); // now
    void Complete(); // the end state and its notice at once, also out of the delay; never a second time
    void Stop() { playing = false; }
    bool IsPlaying() const { return playing; }
    void PlayForward() { Start(duration, delay); }

    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

protected:
    virtual void OnUpdate(float factor, bool finished) = 0; // the factor may go beyond 0 and 1
    void Animate() override;

private:
    void Start(float newDuration, float newDelay);

    float duration = 1, delay = 0, passed = 0;
    Ease ease = Ease::Linear;
    Style style = Style::Once;
    std::function<float(float)> curve;
    bool unscaled = false, playing = false;

    BOOST_DESCRIBE_CLASS(Tween, (Component), (Finished), (), (duration, delay, ease, unscaled))
};

// One value of an object; the derived classes say which.
template<class Value> class ValueTween : public Tween {
public:
    Value from{}, to{};
    void SetStartToCurrentValue() override { from = Get(); }
    void SetEndToCurrentValue() override { to = Get(); }

protected:
    virtual Value Get() const = 0;
    virtual void Set(Value value) = 0;
    void OnUpdate(float factor, bool) override { Set(Mix(from, to, factor)); }
};

class PositionTween : public ValueTween<Vector3> { // local
public:
    static Ref<PositionTween> Begin(SceneObject& object, float duration, Vector3 to, float delay = 0);
protected:
    Vector3 Get() const override { return Owner().Position(); }
    void Set(Vector3 value) override { Owner().SetPosition(value); }
};

class WorldPositionTween : public ValueTween<Vector3> {
public:
    static Ref<WorldPositionTween> Begin(SceneObject& object, float duration, Vector3 to, float delay = 0);
protected:
    Vector3 Get() const override { return Owner().WorldPosition(); }
    void Set(Vector3 value) override { Owner().SetWorldPosition(value); }
};

class ScaleTween : public ValueTween<Vector3> {
public:
    static Ref<ScaleTween> Begin(SceneObject& object, float duration, Vector3 to, float delay = 0);
protected:
    Vector3 Get() const override { return Owner().Scale(); }
    void Set(Vector3 value) override { Owner().SetScale(value); }
};

class TurnTween : public ValueTween<float> {
public:
    static Ref<TurnTween> Begin(SceneObject& object, float duration, float to, float delay = 0);
protected:
    float Get() const override { return Owner().Turn(); }
    void Set(float value) override { Owner().SetTurn(value); }
};

class AlphaTween : public ValueTween<float> { // of its widget, else of its panel
public:
    static Ref<AlphaTween> Begin(SceneObject& object, float duration, float to, float delay = 0);
protected:
    float Get() const override;
    void Set(float value) override;
};

// Through points in the parent's space, at an even pace.
class PathTween : public Tween {
public:
    static Ref<PathTween> Begin(SceneObject& object, float duration, std::vector<Vector3> points, float delay = 0);
protected:
    void OnUpdate(float factor, bool finished) override;
private:
    std::vector<Vector3> points;
    std::vector<float> ways; // up to each point
};

}
