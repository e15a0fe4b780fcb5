/*
 * Blends colours, combines rectangles, and builds, chains and inverts plane transforms, with no
 * state of its own.
 */
#include "engine/Math.h"
#include <numbers>

namespace engine {

Colour operator*(Colour a, Colour b)
{
    // Adding 127 rounds to the nearest: 128 times 128 gives 16511 / 255 = 64, and a factor of 255
    // leaves the other as it is.
    auto times = [](int x, int y) { return std::uint8_t((x * y + 127) / 255); };
    return {times(a.r, b.r), times(a.g, b.g), times(a.b, b.b), times(a.a, b.a)};
}

Colour Mix(Colour from, Colour to, float factor)
{
    auto mix = [=](int x, int y) { return std::uint8_t(std::clamp(Mix(float(x), float(y), factor), 0.f, 255.f) + .5f); };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

Rect Rect::Union(const Rect& other) const
{
    if(IsEmpty()) return other;
    if(other.IsEmpty()) return *this;
    float left = std::min(x, other.x), bottom = std::min(y, other.y);
    return {left, bottom, std::max(Right(), other.Right()) - left, std::max(Top(), other.Top()) - bottom};
}

Rect Rect::Intersection(const Rect& other) const
{
    float left = std::max(x, other.x), bottom = std::max(y, other.y);
    // Rectangles that don't meet get a width or height of 0 instead of a negative one, so IsEmpty
    // holds for the result.
    return {left, bottom, std::max(0.f, std::min(Right(), other.Right()) - left), std::max(0.f, std::min(Top(), other.Top()) - bottom)};
}

Matrix Matrix::Placed(Vector2 at, float turnInDegrees, Vector2 scale)
{
    if(turnInDegrees == 0) return {scale.x, 0, 0, scale.y, at.x, at.y};
    float angle = turnInDegrees * std::numbers::pi_v<float> / 180;
    float sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, at.x, at.y};
}

Matrix Matrix::operator*(const Matrix& in) const
{
    // The inner matrix acts first: (A * B) * p is A * (B * p).
    return {a * in.a + c * in.b, b * in.a + d * in.b, a * in.c + c * in.d, b * in.c + d * in.d,
        a * in.x + c * in.y + x, b * in.x + d * in.y + y};
}

Rect Matrix::operator*(const Rect& rect) const
{
    Vector2 middle = *this * rect.Centre();
    // The absolute values add up how far both sides reach: a quarter turn makes a 4 by 2 rectangle
    // 2 by 4.
    return Rect::Around(middle, {std::abs(a) * rect.width + std::abs(c) * rect.height, std::abs(b) * rect.width + std::abs(d) * rect.height});
}

Matrix Matrix::Inverse() const
{
    float area = a * d - b * c;
    if(area == 0) return {0, 0, 0, 0, 0, 0};
    Matrix out{d / area, -b / area, -c / area, a / area, 0, 0};
    // The offset goes through the inverted axes: scale 2 at x = 10 gives 0.5 and -5, so 14 goes
    // back to 2.
    out.x = -(out.a * x + out.c * y);
    out.y = -(out.b * x + out.d * y);
    return out;
}

}
