#pragma once
#include "engine/Template.h"
#include "engine/Tween.h"

namespace bingo {

using namespace engine;

// Turns an object from its present angle, taken as 0 to 360 degrees. It never goes beyond its ends.
class TweenRotationZ : public TurnTween {
public:
    static Ref<TweenRotationZ> Begin(SceneObject& object, float duration, float rot);

protected:
    void OnUpdate(float factor, bool finished) override { TurnTween::OnUpdate(std::clamp(factor, 0.f, 1.f), finished); }
    BOOST_DESCRIBE_CLASS(TweenRotationZ, (TurnTween), (), (), ())
};

// Moves an object to another one, even if that one moves, too. A curve that overshoots carries it beyond the target.
class TweenTransformPosition : public Tween {
public:
    Optional<SceneObject> from, to; // without "from", it starts where the object is
    bool parentWhenFinished = false;

    static Ref<TweenTransformPosition> Begin(SceneObject& object, float duration, Ref<SceneObject> to);
    static Ref<TweenTransformPosition> Begin(SceneObject& object, float duration, Ref<SceneObject> from, Ref<SceneObject> to);

protected:
    void OnUpdate(float factor, bool finished) override;

private:
    std::optional<Vector3> start;
    BOOST_DESCRIBE_CLASS(TweenTransformPosition, (Tween), (from, to, parentWhenFinished), (), ())
};

}
