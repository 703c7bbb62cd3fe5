// A point or a direction on the court, in metres. x is the width of the court, y the height above
// the ground, and z the length; the home half is at smaller z. Sums, differences and products that
// are out of range wrap around. Functions that square a coordinate need it to be below 46,340.
#pragma once

#include "engine/scene/math.h"
#include "match/fix/fix64.h"

class Fix64_3 {
  public:
    static const Fix64_3 zero, up, right, forward;

    Fix64 x, y, z;

    constexpr Fix64_3() = default;
    constexpr Fix64_3(Fix64 x, Fix64 y, Fix64 z) : x(x), y(y), z(z) {}
    constexpr Fix64_3(Fix64 x, Fix64 z) : x(x), z(z) {}
    template <std::floating_point T>
    constexpr Fix64_3(T x, T y, T z) : x(x), y(y), z(z) {}
    template <std::floating_point T>
    constexpr Fix64_3(T x, T z) : x(x), z(z) {}
    constexpr explicit Fix64_3(engine::Vector3 v) : Fix64_3(v.x, v.y, v.z) {}
    constexpr explicit operator engine::Vector3() const {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
    }
    std::string ToString() const;

    friend constexpr bool operator==(const Fix64_3&, const Fix64_3&) = default;
    friend constexpr Fix64_3 operator+(const Fix64_3& a, const Fix64_3& b) {
        return {Fix64::FastAdd(a.x, b.x), Fix64::FastAdd(a.y, b.y), Fix64::FastAdd(a.z, b.z)};
    }
    friend constexpr Fix64_3 operator-(const Fix64_3& a, const Fix64_3& b) {
        return {Fix64::FastSub(a.x, b.x), Fix64::FastSub(a.y, b.y), Fix64::FastSub(a.z, b.z)};
    }
    constexpr Fix64_3 operator-() const { return {-x, -y, -z}; }
    friend constexpr Fix64_3 operator*(const Fix64_3& a, Fix64 b) {
        return {Fix64::FastMul(a.x, b), Fix64::FastMul(a.y, b), Fix64::FastMul(a.z, b)};
    }
    friend constexpr Fix64_3 operator*(Fix64 a, const Fix64_3& b) { return b * a; }
    friend constexpr Fix64_3 operator/(const Fix64_3& a, Fix64 b) {
        return {a.x / b, a.y / b, a.z / b};
    }
    constexpr Fix64_3& operator+=(const Fix64_3& other) { return *this = *this + other; }
    constexpr Fix64_3& operator-=(const Fix64_3& other) { return *this = *this - other; }

    // Returns the point on the ground below this one.
    constexpr Fix64_3 ProjectXZ() const { return {x, z}; }

    constexpr Fix64 SqrtMagnitude() const { return Dot(*this, *this); }  // the squared length
    Fix64 Magnitude() const { return Fix64::Sqrt(SqrtMagnitude()); }
    Fix64_3 Nomalize() const { return *this == Fix64_3() ? *this : *this / Magnitude(); }

    // Returns the squared distance.
    static constexpr Fix64 SqrtDistance(const Fix64_3& a, const Fix64_3& b) {
        return Fix64_3(a.x - b.x, a.y - b.y, a.z - b.z).SqrtMagnitude();
    }
    static Fix64 Distance(const Fix64_3& a, const Fix64_3& b) {
        return Fix64::Sqrt(SqrtDistance(a, b));
    }
    static constexpr Fix64 Dot(const Fix64_3& a, const Fix64_3& b) {
        return Fix64::FastMul(a.x, b.x) + Fix64::FastMul(a.y, b.y) + Fix64::FastMul(a.z, b.z);
    }
    static constexpr Fix64_3 Cross(const Fix64_3& a, const Fix64_3& b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    static Fix64 Angle(const Fix64_3& a, const Fix64_3& b) {
        return Fix64::Acos(Dot(a.Nomalize(), b.Nomalize()));
    }
    // Rotates a vector in the x-y plane. The z of the result is 0.
    static Fix64_3 Rotate(const Fix64_3& a, Fix64 degrees);
    // t may be outside [0, 1].
    static constexpr Fix64_3 Lerp(const Fix64_3& from, const Fix64_3& to, Fix64 t) {
        return {from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t,
                from.z + (to.z - from.z) * t};
    }
    // Rotates localDir by the rotation that turns `up` into yAxis. The length of yAxis must be 1.
    static Fix64_3 RotateToAlignY(const Fix64_3& yAxis, const Fix64_3& localDir);
};

inline constexpr Fix64_3 Fix64_3::zero = {0, 0, 0};
inline constexpr Fix64_3 Fix64_3::up = {0, 1, 0};
inline constexpr Fix64_3 Fix64_3::right = {1, 0, 0};
inline constexpr Fix64_3 Fix64_3::forward = {0, 0, 1};

bool ReadJson(engine::RecordReader& reader, const engine::Json& json, Fix64_3& value);
void WriteJson(engine::Json& json, const Fix64_3& value);
