/*
 * Small value types for places, colours, rectangles and plane transforms, compared exactly, member
 * by member. Their defaults are neutral: zero vectors, opaque white, an empty rectangle and the
 * identity matrix. A Matrix takes points and rectangles from one space to another, and a product
 * of matrices chains such steps.
 */
#pragma once
#include "engine/Common.h"

namespace engine {

struct Vector2 {
    float x = 0, y = 0;
    bool operator==(const Vector2&) const = default;
    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    float Length() const { return std::hypot(x, y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;
    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vector3(Vector2 v) : x(v.x), y(v.y) {}
    operator Vector2() const { return {x, y}; }
    bool operator==(const Vector3&) const = default;
    Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    float SquaredLength() const { return x * x + y * y + z * z; }
};

// Cuts off the fraction. A number beyond the type's range becomes its limit, and NaN becomes 0.
template<std::integral T> T Saturate(double value)
{
    // NaN has to be caught first: it fails both comparisons below, and casting it is undefined.
    if(std::isnan(value)) return 0;
    // For 64-bit types the maximum rounds up to a power of two as a double. With >= that value
    // never reaches the cast, which it would overflow.
    if(value >= double(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
    if(value <= double(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
    return T(value);
}

// The factor isn't limited: 1.5 goes beyond the target by half the distance.
inline float Mix(float from, float to, float factor) { return from + (to - from) * factor; }
inline Vector3 Mix(Vector3 from, Vector3 to, float factor) { return from + (to - from) * factor; }

struct Colour {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Colour&) const = default;
    // The added half rounds: alpha 0.5 gives 127.5 + 0.5 = 128.
    Colour WithAlpha(float alpha) const { return {r, g, b, std::uint8_t(std::clamp(alpha, 0.f, 1.f) * 255 + .5f)}; }
};
Colour operator*(Colour a, Colour b);
Colour Mix(Colour from, Colour to, float factor);

// x, y is the lower left corner: y grows upwards.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    static Rect Around(Vector2 centre, Vector2 size) { return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y}; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    // The left and lower edges belong to it, the right and upper ones don't, so a point on the
    // border between two neighbours is in just one.
    bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    Rect Union(const Rect& other) const; // an empty one adds nothing
    Rect Intersection(const Rect& other) const;
};

// Place, turn and scale in the plane.
struct Matrix {
    // (a, b) is where the x axis goes, (c, d) where the y axis goes, and (x, y) where the origin
    // lands.
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;
    static Matrix Placed(Vector2 at, float turnInDegrees, Vector2 scale);
    Vector2 operator*(Vector2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    Matrix operator*(const Matrix& inner) const;
    Rect operator*(const Rect& rect) const; // the upright rectangle around it
    // Measures the x axis alone: Placed with scale {2, 3} gives 2.
    float Scale() const { return std::hypot(a, b); }
    bool IsUpright(float scale = 1) const { return a == scale && b == 0 && c == 0 && d == scale; }
    Matrix Inverse() const; // a matrix without area gives another one without area
    bool operator==(const Matrix&) const = default;
};

}
