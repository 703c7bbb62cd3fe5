// Vectors, rotations, colours and simple shapes for everything that is shown. y points up. They use
// floats, so calculations that must give the same result on all devices need other types.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>

#include "engine/files/json.h"

namespace engine {

constexpr float Pi = 3.14159265f;
constexpr float DegreesToRadians = Pi / 180;

inline float Clamp01(float value) {
    return std::clamp(value, 0.0f, 1.0f);
}
inline float Lerp(float a, float b, float t) {
    return a + (b - a) * t;
}

struct Vector2 {
    float x = 0, y = 0;

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float b) { return {a.x * b, a.y * b}; }
    friend constexpr bool operator==(Vector2, Vector2) = default;
};
inline float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
inline float Length(Vector2 a) {
    return std::sqrt(Dot(a, a));
}
inline Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * t;
}

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}

    constexpr Vector2 XY() const { return {x, y}; }
    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) {
        return {a.x + b.x, a.y + b.y, a.z + b.z};
    }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) {
        return {a.x - b.x, a.y - b.y, a.z - b.z};
    }
    friend constexpr Vector3 operator*(Vector3 a, Vector3 b) {
        return {a.x * b.x, a.y * b.y, a.z * b.z};
    }
    friend constexpr Vector3 operator*(Vector3 a, float b) { return {a.x * b, a.y * b, a.z * b}; }
    friend constexpr bool operator==(Vector3, Vector3) = default;
};
inline float Dot(Vector3 a, Vector3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Length(Vector3 a) {
    return std::sqrt(Dot(a, a));
}
inline Vector3 Normalized(Vector3 a) {
    const float length = Length(a);
    return length > 1e-6f ? a * (1 / length) : Vector3();
}
inline Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * t;
}

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    friend constexpr bool operator==(Vector4, Vector4) = default;
};

// A rotation. Euler angles are in degrees and are applied around z, then x, then y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion AngleAxis(float degrees, Vector3 axis);
    static Quaternion FromEuler(Vector3 degrees);
    // Returns the rotation that turns z towards `forward` and keeps y as close to `up` as possible.
    static Quaternion Look(Vector3 forward, Vector3 up = {0, 1, 0});

    Vector3 Euler() const;
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    friend Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
                a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
                a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend Vector3 operator*(Quaternion q, Vector3 v) {
        const Vector3 u{q.x, q.y, q.z}, t = Cross(u, v) * 2;
        return v + t * q.w + Cross(u, t);
    }
    friend constexpr bool operator==(Quaternion, Quaternion) = default;
};
// Both functions interpolate between two rotations, in the direction of the smaller angle. Slerp()
// turns at a constant speed; Nlerp() is faster to compute.
Quaternion Nlerp(Quaternion a, Quaternion b, float t);
Quaternion Slerp(Quaternion a, Quaternion b, float t);

// Red, green, blue and opacity, each from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend constexpr Color operator*(Color x, Color y) {
        return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
    }
    friend constexpr bool operator==(Color, Color) = default;
};
inline Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 point) const {
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Top();
    }
    friend constexpr bool operator==(Rect, Rect) = default;
};

// Rotates, scales and moves points: p -> x * p.x + y * p.y + z * p.z + move.
struct Affine {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, move;

    static Affine From(Vector3 position, Quaternion rotation, Vector3 scale) {
        return {rotation * Vector3(scale.x, 0, 0), rotation * Vector3(0, scale.y, 0),
                rotation * Vector3(0, 0, scale.z), position};
    }
    Vector3 Direction(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
    // Returns the transformation that undoes this one. If a scale is 0, this is impossible, and the
    // result maps all points to the origin.
    Affine Inverse() const;
    friend Vector3 operator*(const Affine& a, Vector3 p) { return a.Direction(p) + a.move; }
    friend Affine operator*(const Affine& a, const Affine& b) {
        return {a.Direction(b.x), a.Direction(b.y), a.Direction(b.z), a * b.move};
    }
};

struct Ray {
    Vector3 origin, direction;  // the direction has length 1

    Vector3 At(float distance) const { return origin + direction * distance; }
};

// All points p with Dot(normal, p) + distance = 0.
struct Plane {
    Vector3 normal{0, 1, 0};
    float distance = 0;

    static Plane Through(Vector3 point, Vector3 normal) {
        const Vector3 n = Normalized(normal);
        return {n, -Dot(n, point)};
    }
    // Returns the distance along the ray to the plane. Empty if the ray is parallel to the plane or
    // points away from it.
    std::optional<float> Hit(const Ray& ray) const {
        const float approach = Dot(normal, ray.direction);
        if (std::abs(approach) < 1e-6f) return std::nullopt;
        const float hit = -(Dot(normal, ray.origin) + distance) / approach;
        return hit > 0 ? std::optional(hit) : std::nullopt;
    }
};

// An axis-aligned box. The extents are half its size. Points on its faces count as inside.
struct Bounds {
    Vector3 center, extents;

    bool Contains(Vector3 point) const {
        const Vector3 offset = point - center;
        return std::abs(offset.x) <= extents.x && std::abs(offset.y) <= extents.y &&
               std::abs(offset.z) <= extents.z;
    }
};

// In JSON, vectors are lists of numbers, written with up to four decimals. Colours are written as
// "#RRGGBB" or "#RRGGBBAA".
bool ReadJson(RecordReader& reader, const Json& json, Vector2& value);
bool ReadJson(RecordReader& reader, const Json& json, Vector3& value);
bool ReadJson(RecordReader& reader, const Json& json, Color& value);
void WriteJson(Json& json, const Vector2& value);
void WriteJson(Json& json, const Vector3& value);
void WriteJson(Json& json, const Color& value);

}  // namespace engine
