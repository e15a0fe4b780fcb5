#include "engine/Quaternion.h"
#include <numbers>

namespace engine {

namespace { constexpr float Radians = std::numbers::pi_v<float> / 180; }

Quaternion Quaternion::Turned(Vector3 angles)
{
    auto about = [](float x, float y, float z, float angle) {
        float sine = std::sin(angle * Radians / 2);
        return Quaternion{x * sine, y * sine, z * sine, std::cos(angle * Radians / 2)};
    };
    return about(0, 1, 0, angles.y) * about(1, 0, 0, angles.x) * about(0, 0, 1, angles.z);
}

Vector3 Quaternion::Angles() const
{
    auto whole = [](float radians) {
        float angle = radians / Radians;
        return angle < 0 ? angle + 360 : angle;
    };
    float sine = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
    if(std::abs(sine) > 0.99999f) // straight up or down, a turn about y and one about z are the same
        return {whole(std::asin(sine)), whole(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
    return {whole(std::asin(sine)), whole(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))),
        whole(std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)))};
}

Quaternion Quaternion::operator*(const Quaternion& o) const
{
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
        w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vector3 Quaternion::operator*(Vector3 p) const
{
    Quaternion turned = *this * Quaternion{p.x, p.y, p.z, 0} * Inverse();
    return {turned.x, turned.y, turned.z};
}

}
