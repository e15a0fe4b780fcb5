#pragma once
#include "engine/Collider.h"
#include "engine/Particles.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// Keeps the place where particles begin as large as something that can be touched: sparks cover a whole button, whatever
// its size. It measures again when it becomes active or gets another target, and writes only what has changed.
class AdjustEmitterSizeToCollider : public Component {
public:
    void SetTargetCollider(Ref<Collider> value);
    void Fit(); // when one of them may have moved

    static float ProjectHalfExtent(Vector3 axisInColliderSpace, Vector3 halfExtents);
    static float ProjectMatrixAxis(const Matrix& localToWorld, int row, Vector3 localHalfExtents);

protected:
    void OnCreated() override { RefreshParticleSystem(); }
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnChanged() override;

private:
    void RefreshParticleSystem();
    void FitAnew(); // whatever was written last
    Vector3 SizeOf(const Collider& box) const;

    Optional<Collider> targetCollider;
    Optional<Particles> particles; // else those on its object
    Vector3 rotationOffset{90, 0, 0}, sizeOffset;

    struct Written { Vector3 position, scale; Quaternion rotation; };
    std::optional<Written> last;
    Quaternion turned; // by the offset
    bool hasStarted = false;

    BOOST_DESCRIBE_CLASS(AdjustEmitterSizeToCollider, (Component), (), (), (targetCollider, particles, rotationOffset, sizeOffset))
};

}
