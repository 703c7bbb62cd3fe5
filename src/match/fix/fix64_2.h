// A vector with two coordinates. Functions with the same name as in Fix64_3 work in the same way.
#pragma once

#include "engine/scene/math.h"
#include "match/fix/fix64.h"

// Does plane geometry on two Fix64 coordinates, with results returned as new values. Sums,
// differences and scaling go coordinate by coordinate through the Fast functions of Fix64, while
// division uses its ordinary operator. Lengths, distances, reflections and projections all come
// down to Dot, so its limit on the size of a coordinate applies to them too.
class Fix64_2 {
  public:
    static const Fix64_2 zero, one, up, down, left, right;

    Fix64 x, y;

    constexpr Fix64_2() = default;
    constexpr Fix64_2(Fix64 x, Fix64 y) : x(x), y(y) {}
    template <std::floating_point T>
    constexpr Fix64_2(T x, T y) : x(x), y(y) {}
    constexpr explicit Fix64_2(engine::Vector2 v) : Fix64_2(v.x, v.y) {}
    constexpr explicit operator engine::Vector2() const {
        return {static_cast<float>(x), static_cast<float>(y)};
    }
    std::string ToString() const;

    friend constexpr bool operator==(Fix64_2, Fix64_2) = default;
    friend constexpr Fix64_2 operator+(Fix64_2 a, Fix64_2 b) {
        return {Fix64::FastAdd(a.x, b.x), Fix64::FastAdd(a.y, b.y)};
    }
    friend constexpr Fix64_2 operator-(Fix64_2 a, Fix64_2 b) {
        return {Fix64::FastSub(a.x, b.x), Fix64::FastSub(a.y, b.y)};
    }
    constexpr Fix64_2 operator-() const { return {-x, -y}; }
    friend constexpr Fix64_2 operator*(Fix64_2 a, Fix64 b) {
        return {Fix64::FastMul(a.x, b), Fix64::FastMul(a.y, b)};
    }
    friend constexpr Fix64_2 operator*(Fix64 a, Fix64_2 b) { return b * a; }
    friend constexpr Fix64_2 operator/(Fix64_2 a, Fix64 b) { return {a.x / b, a.y / b}; }

    constexpr Fix64 SqrtMagnitude() const { return Dot(*this, *this); }  // the squared length
    Fix64 Magnitude() const { return Fix64::Sqrt(SqrtMagnitude()); }
    // The zero vector has no direction and is returned unchanged, because its magnitude would be a
    // zero divisor. (3, 4) has magnitude 5 and becomes about (0.6, 0.8).
    Fix64_2 Normalize() const { return *this == Fix64_2() ? *this : *this / Magnitude(); }
    constexpr Fix64_2 Perpendicular() const { return {-y, x}; }
    // The normal must have length 1. For (1, -1) and the normal (0, 1), Dot is -1, so (0, -2) is
    // subtracted and the result is (1, 1).
    constexpr Fix64_2 Reflect(Fix64_2 normal) const {
        return *this - normal * (Fix64(2) * Dot(*this, normal));
    }
    // Doesn't divide by the length of onNormal, so that must be 1 for a true projection. (3, 4) on
    // (2, 0) gives (12, 0) here, but (3, 0) with ProjectOnNormal.
    constexpr Fix64_2 Project(Fix64_2 onNormal) const { return onNormal * Dot(*this, onNormal); }
    Fix64_2 ProjectOnNormal(Fix64_2 normal) const { return Project(normal.Normalize()); }

    // Returns the squared distance.
    static constexpr Fix64 SqrtDistance(Fix64_2 a, Fix64_2 b) {
        return Fix64_2(a.x - b.x, a.y - b.y).SqrtMagnitude();
    }
    static Fix64 Distance(Fix64_2 a, Fix64_2 b) { return Fix64::Sqrt(SqrtDistance(a, b)); }
    static constexpr Fix64 Dot(Fix64_2 a, Fix64_2 b) {
        return Fix64::FastMul(a.x, b.x) + Fix64::FastMul(a.y, b.y);
    }
    // Radians without a sign: swapping a and b gives the same angle. If either vector is zero, Dot
    // is 0 and the result is a quarter turn.
    static Fix64 Angle(Fix64_2 a, Fix64_2 b) {
        return Fix64::Acos(Dot(a.Normalize(), b.Normalize()));
    }
    Fix64 Angle() const { return Fix64::Atan2(y, x); }
    // Takes radians, unlike Rotate, which takes degrees.
    static Fix64_2 FromAngle(Fix64 angle) { return {Fix64::Cos(angle), Fix64::Sin(angle)}; }
    static Fix64_2 Rotate(Fix64_2 a, Fix64 degrees);
    // t may be outside [0, 1].
    static constexpr Fix64_2 Lerp(Fix64_2 from, Fix64_2 to, Fix64 t) {
        return {from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t};
    }
};

// The class is still incomplete inside its own body, so the constants are only declared there and
// get their values here.
inline constexpr Fix64_2 Fix64_2::zero = {0, 0};
inline constexpr Fix64_2 Fix64_2::one = {1, 1};
inline constexpr Fix64_2 Fix64_2::up = {0, 1};
inline constexpr Fix64_2 Fix64_2::down = {0, -1};
inline constexpr Fix64_2 Fix64_2::left = {-1, 0};
inline constexpr Fix64_2 Fix64_2::right = {1, 0};
