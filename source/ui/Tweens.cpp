/*
 * Starts and runs two tweens, one for an angle and one for a position. The ends of the move are
 * objects, whose places are looked up at each update, and only a missing start object is replaced
 * by a remembered point.
 */
#include "ui/Tweens.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(TweenRotationZ);
REGISTER(TweenTransformPosition);

Ref<TweenRotationZ> TweenRotationZ::Begin(SceneObject& object, float duration, float rot)
{
    auto tween = Tween::Begin<TweenRotationZ>(object, duration);
    float turn = std::fmod(object.Turn(), 360.f);
    // fmod keeps the sign, so -90 becomes 270. The target angle is taken as given.
    tween->from = turn < 0 ? turn + 360 : turn;
    tween->to = rot;
    tween->JumpIfInstant();
    return tween;
}

Ref<TweenTransformPosition> TweenTransformPosition::Begin(SceneObject& object, float duration, Ref<SceneObject> to)
{
    return Begin(object, duration, {}, to);
}

Ref<TweenTransformPosition> TweenTransformPosition::Begin(SceneObject& object, float duration, Ref<SceneObject> from, Ref<SceneObject> to)
{
    auto tween = Tween::Begin<TweenTransformPosition>(object, duration);
    tween->from = from;
    tween->to = to;
    // Cleared so that the first update takes the object's present place.
    tween->start.reset();
    tween->JumpIfInstant();
    return tween;
}

void TweenTransformPosition::OnUpdate(float factor, bool finished)
{
    if(!to) return;
    if(!start) start = Owner().WorldPosition();
    Owner().SetWorldPosition(Mix(from ? from->WorldPosition() : *start, to->WorldPosition(), factor));
    if(finished && parentWhenFinished) Owner().SetParent(to, SceneObject::Keep::World);
}

}
