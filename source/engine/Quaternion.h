#pragma once
#include "engine/Math.h"

namespace engine {

// A turn in space. Angles are degrees; they turn about z first, then about x, then about y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Turned(Vector3 angles);
    Vector3 Angles() const; // 0 up to 360
    Quaternion operator*(const Quaternion& first) const;
    Vector3 operator*(Vector3 point) const;
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    float Dot(const Quaternion& other) const { return x * other.x + y * other.y + z * other.z + w * other.w; }
};

}
