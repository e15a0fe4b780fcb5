/*
 * Shapes a box emitter so that it covers a collider, by working out the box's centre, rotation and
 * scale as seen from the emitter. The component's events and a new target go through FitAnew,
 * which forgets the last written shape and so forces a write; a direct call of Fit writes just
 * what differs noticeably. Without a target, particles or a box shape, nothing happens.
 */
#include "ui/AdjustEmitterSizeToCollider.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(AdjustEmitterSizeToCollider);

namespace {

constexpr float LeastSize = 0.01f, SquaredWay = 0.0001f;
constexpr float RotationDotThreshold = 0.99999964f; // rotations whose dot product is at least this count as equal

Quaternion WorldTurnOf(const SceneObject& object) { return Quaternion::Turned({0, 0, object.WorldTurn()}); }

}

void AdjustEmitterSizeToCollider::OnEnabled()
{
    // Before the first frame there is nothing to do, as OnFirstFrame fits by itself.
    if(hasStarted) FitAnew();
}

void AdjustEmitterSizeToCollider::OnFirstFrame()
{
    hasStarted = true;
    FitAnew();
}

void AdjustEmitterSizeToCollider::OnChanged()
{
    // Must come first, because the fit uses the rotation that is computed here from the offset.
    RefreshParticleSystem();
    FitAnew();
}

void AdjustEmitterSizeToCollider::SetTargetCollider(Ref<Collider> value)
{
    targetCollider = value;
    FitAnew();
}

void AdjustEmitterSizeToCollider::RefreshParticleSystem()
{
    if(!particles) particles = Get<Particles>();
    turned = Quaternion::Turned(rotationOffset);
}

void AdjustEmitterSizeToCollider::FitAnew()
{
    last.reset();
    Fit();
}

void AdjustEmitterSizeToCollider::Fit()
{
    if(!targetCollider || !particles || particles->Shape().kind != EmitterShape::Kind::Box) return;
    Rect box = targetCollider->LocalRect();
    // A collider that has no real size yet leaves the emitter as it was.
    if(box.width < LeastSize || box.height < LeastSize) return;

    auto& collider = targetCollider->Owner();
    Vector3 centre = particles->Place().Inverse() * (collider.ToWorld() * box.Centre());
    // The turn of the collider relative to the emitter: 30 degrees against 10 gives 20.
    Quaternion fromEmitter = WorldTurnOf(particles->Owner()).Inverse() * WorldTurnOf(collider);
    Quaternion rotation = fromEmitter * turned;

    // How far the box reaches along each of the shape's own axes
    Quaternion intoCollider = (rotation.Inverse() * fromEmitter).Inverse();
    // With the default turn of 90 degrees about x and no size offset, a collider of 200 by 80
    // gives 200 along x, 0 along y and 80 along z; the 0 is then raised to 0.01.
    Vector3 half = SizeOf(*targetCollider) * 0.5f;
    auto along = [&](Vector3 axis) { return 2 * ProjectHalfExtent(intoCollider * axis, half); };
    Vector3 scale = Vector3(along({1, 0, 0}), along({0, 1, 0}), along({0, 0, 1})) + sizeOffset;
    scale = {std::max(scale.x, LeastSize), std::max(scale.y, LeastSize), std::max(scale.z, LeastSize)};

    // The distances are squared, so 0.0001 stands for 0.01. The dot product loses its sign because
    // a quaternion and its negative are the same rotation.
    bool isSame = last && (last->position - centre).SquaredLength() <= SquaredWay && (last->scale - scale).SquaredLength() <= SquaredWay
        && std::abs(last->rotation.Dot(rotation)) >= RotationDotThreshold;
    if(isSame) return;
    last = {centre, scale, rotation};
    particles->SetShape({EmitterShape::Kind::Box, centre, rotation.Angles(), scale});
}

Vector3 AdjustEmitterSizeToCollider::SizeOf(const Collider& box) const
{
    Vector2 size = box.LocalRect().Size();
    if(particles->Scaling() != ParticleScaling::Local) return size;
    auto& place = box.Owner().ToWorld(); // its world bounds, even while it is disabled
    // Measures along the world's axes: a collider of 200 by 80 that is turned by 90 degrees gives
    // 80 by 200.
    return {2 * ProjectMatrixAxis(place, 0, size * 0.5f), 2 * ProjectMatrixAxis(place, 1, size * 0.5f)};
}

float AdjustEmitterSizeToCollider::ProjectHalfExtent(Vector3 axis, Vector3 half)
{
    // Absolute values keep opposite signs from cancelling out: the axis (0.6, 0.8, 0) and the half
    // size (100, 40, 0) give 60 + 32 = 92.
    return std::abs(axis.x) * half.x + std::abs(axis.y) * half.y + std::abs(axis.z) * half.z;
}

float AdjustEmitterSizeToCollider::ProjectMatrixAxis(const Matrix& matrix, int row, Vector3 half)
{
    const Vector3 rows[] = {{matrix.a, matrix.c, 0}, {matrix.b, matrix.d, 0}, {0, 0, 1}};
    return ProjectHalfExtent(rows[row], half);
}

}
