#pragma once
#include "engine/Collider.h"
#include "engine/Particles.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// Keeps a particle emitter as large as a collider, so that sparks cover a whole button, whatever its size. It measures again
// when it becomes active or gets another target, and writes only what has changed.
class AdjustEmitterSizeToCollider : public Component {
public:
    void SetTargetCollider(Ref<Collider> value);
    void Fit(); // after the collider or the particles may have moved

    static float ProjectHalfExtent(Vector3 axisInColliderSpace, Vector3 halfExtents);
    static float ProjectMatrixAxis(const Matrix& localToWorld, int row, Vector3 localHalfExtents);

protected:
    void OnCreated() override { RefreshParticleSystem(); }
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnChanged() override;

private:
    void RefreshParticleSystem();
    void FitAnew(); // even if nothing has changed
    Vector3 SizeOf(const Collider& box) const;

    Optional<Collider> targetCollider;
    Optional<Particles> particles; // by default those on its own object
    Vector3 rotationOffset{90, 0, 0}, sizeOffset;

    struct Written { Vector3 position, scale; Quaternion rotation; };
    std::optional<Written> last;
    Quaternion turned; // the rotation by rotationOffset
    bool hasStarted = false;

    BOOST_DESCRIBE_CLASS(AdjustEmitterSizeToCollider, (Component), (), (), (targetCollider, particles, rotationOffset, sizeOffset))
};

}
