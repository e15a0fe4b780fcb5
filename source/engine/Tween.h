#pragma once
#include "engine/Component.h"

namespace engine {

enum class Ease { Linear, In, Out, InOut, Back, Bounce, Hold }; // Back goes a little too far and returns, Hold jumps at the end
BOOST_DESCRIBE_ENUM(Ease, Linear, In, Out, InOut, Back, Bounce, Hold)
float Eased(Ease ease, float factor);

// Moves something of its object from one value to another. It is enabled while it plays, and disabling it stops it.
class Tween : public Component {
public:
    enum class Style { Once, Loop, PingPong };

    // Raised once, at the end of a Style::Once. A movement without duration ends at once, but raises this only with the
    // frame's animations, so that a handler added after Begin hears of it, too.
    Event<> Finished;

    // A new tween begins without the settings and handlers of a former one of its kind on the object.
    template<std::derived_from<Tween> T> static Ref<T> Begin(SceneObject& object, float duration, float delay = 0)
    {
        auto tween = object.GetOrAdd<T>();
        tween->Forget(duration, delay);
        tween->PlayForward();
        return tween;
    }

    void SetDelay(float seconds) { delay = seconds; }
    void SetEase(Ease value) { ease = value; }
    void SetStyle(Style value) { style = value; }
    void SetUnscaled(bool value) { unscaled = value; } // goes on while the game time stands still

    void PlayForward();                              // from its start, with the present settings
    void Sample(float factor, bool finished = false); // shows that point of the way now
    void Complete(); // jumps to the end and raises Finished, also during the delay; never a second time
    void Stop() { SetEnabled(false); }
    bool IsPlaying() const { return IsEnabled(); }

    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

protected:
    virtual void OnUpdate(float factor, bool finished) = 0; // the factor may go beyond 0 and 1
    void Animate() override;
    void JumpIfInstant(); // to be called once the end is known

private:
    void Forget(float newDuration, float newDelay);

    float duration = 1, delay = 0, passed = 0;
    Ease ease = Ease::Linear;
    Style style = Style::Once;
    bool unscaled = false, isThere = false;
    std::uint64_t begun = 0; // in which frame

    BOOST_DESCRIBE_CLASS(Tween, (Component), (Finished), (), (duration, delay, ease, style, unscaled))
};
BOOST_DESCRIBE_ENUM(Tween::Style, Once, Loop, PingPong)

// One value of an object; the classes below say which.
template<class T, class Value> class ValueTween : public Tween {
public:
    Value from{}, to{};

    static Ref<T> Begin(SceneObject& object, float duration, Value to, float delay = 0) // from where it is now
    {
        auto tween = Tween::Begin<T>(object, duration, delay);
        tween->SetStartToCurrentValue();
        tween->to = to;
        tween->JumpIfInstant();
        return tween;
    }
    void SetStartToCurrentValue() override { from = Get(); }
    void SetEndToCurrentValue() override { to = Get(); }

protected:
    virtual Value Get() const = 0;
    virtual void Set(Value value) = 0;
    void OnUpdate(float factor, bool) override { Set(Mix(from, to, factor)); }

    BOOST_DESCRIBE_CLASS(ValueTween, (Tween), (from, to), (), ())
};

class PositionTween : public ValueTween<PositionTween, Vector3> { // in its parent's space
protected:
    Vector3 Get() const override { return Owner().Position(); }
    void Set(Vector3 value) override { Owner().SetPosition(value); }
    BOOST_DESCRIBE_CLASS(PositionTween, (ValueTween), (), (), ())
};

class WorldPositionTween : public ValueTween<WorldPositionTween, Vector3> {
protected:
    Vector3 Get() const override { return Owner().WorldPosition(); }
    void Set(Vector3 value) override { Owner().SetWorldPosition(value); }
    BOOST_DESCRIBE_CLASS(WorldPositionTween, (ValueTween), (), (), ())
};

class ScaleTween : public ValueTween<ScaleTween, Vector3> {
protected:
    Vector3 Get() const override { return Owner().Scale(); }
    void Set(Vector3 value) override { Owner().SetScale(value); }
    BOOST_DESCRIBE_CLASS(ScaleTween, (ValueTween), (), (), ())
};

class TurnTween : public ValueTween<TurnTween, float> {
protected:
    float Get() const override { return Owner().Turn(); }
    void Set(float value) override { Owner().SetTurn(value); }
    BOOST_DESCRIBE_CLASS(TurnTween, (ValueTween), (), (), ())
};

class AlphaTween : public ValueTween<AlphaTween, float> { // of its widget, else of its panel
protected:
    float Get() const override;
    void Set(float value) override;
    BOOST_DESCRIBE_CLASS(AlphaTween, (ValueTween), (), (), ())
};

class ColourTween : public ValueTween<ColourTween, Colour> { // of its widget
protected:
    Colour Get() const override;
    void Set(Colour value) override;
    BOOST_DESCRIBE_CLASS(ColourTween, (ValueTween), (), (), ())
};

class SizeTween : public ValueTween<SizeTween, Vector2> { // of its widget
protected:
    Vector2 Get() const override;
    void Set(Vector2 value) override;
    BOOST_DESCRIBE_CLASS(SizeTween, (ValueTween), (), (), ())
};

// Along a smooth line through points in the parent's space.
class PathTween : public Tween {
public:
    static Ref<PathTween> Begin(SceneObject& object, float duration, std::vector<Vector3> points, float delay = 0);

protected:
    void OnUpdate(float factor, bool finished) override;

private:
    std::vector<Vector3> points;
    std::vector<float> ways; // up to each point
    BOOST_DESCRIBE_CLASS(PathTween, (Tween), (), (), (points, ways))
};

}
