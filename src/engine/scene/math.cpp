/*
 * Implements the longer rotation calculations and the inverse of Affine. Nlerp() and Slerp() only
 * choose weights, and Mix() adds the weighted quaternions and restores length 1.
 */
#include "engine/scene/math.h"

namespace engine {
namespace {

Quaternion Mix(Quaternion a, float wa, Quaternion b, float wb) {
    const Quaternion q{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb,
                       a.w * wa + b.w * wb};
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    // Opposite inputs can cancel out, and dividing by a length near 0 would give useless values.
    if (length < 1e-6f) return a;
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

float Dot(Quaternion a, Quaternion b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

}  // namespace

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    const float half = degrees * DegreesToRadians / 2;
    const Vector3 v = Normalized(axis) * std::sin(half);
    return {v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) *
           AngleAxis(degrees.z, {0, 0, 1});
}

Vector3 Quaternion::Euler() const {
    // Rounding can push the sine slightly past 1, for which asin() returns NaN.
    const float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    Vector3 angles;
    angles.x = std::asin(sinX);
    if (std::abs(sinX) > 0.99999f) {  // looking straight up or down: two angles are enough
        angles.y = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
    } else {
        angles.y = std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y));
        angles.z = std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z));
    }
    angles = angles * (1 / DegreesToRadians);
    // Moves negative angles into the positive range: -90 becomes 270.
    for (float* angle : {&angles.x, &angles.y, &angles.z})
        if (*angle < 0) *angle += 360;
    return angles;
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
    const Vector3 z = Normalized(forward);
    if (z == Vector3()) return {};
    Vector3 x = Normalized(Cross(up, z));
    // The cross product is zero if `forward` is parallel to `up`. With the default `up`, `forward`
    // is then vertical, and this x is perpendicular to it.
    if (x == Vector3()) x = {1, 0, 0};
    const Vector3 y = Cross(z, x);
    // x, y and z are the columns of a rotation matrix. Each branch divides by four times a
    // component that is not close to 0. For forward (0, 0, -1), the trace is -1 and w is 0, so the
    // y branch runs with s = 4 and returns (0, 1, 0, 0), a half turn around y.
    const float trace = x.x + y.y + z.z;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    }
    if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    }
    if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

Quaternion Nlerp(Quaternion a, Quaternion b, float t) {
    // q and -q are the same rotation. A negative dot product means that -b is closer to a, so the
    // weight of b changes its sign.
    return Mix(a, 1 - t, b, Dot(a, b) < 0 ? -t : t);
}

Quaternion Slerp(Quaternion a, Quaternion b, float t) {
    const float dot = Dot(a, b), cosine = std::min(std::abs(dot), 1.0f);
    // For nearly equal rotations, the sine below approaches 0 and can't be a divisor.
    if (cosine > 0.9995f) return Nlerp(a, b, t);
    const float angle = std::acos(cosine), sine = std::sin(angle);
    const float wb = std::sin(t * angle) / sine;
    return Mix(a, std::sin((1 - t) * angle) / sine, b, dot < 0 ? -wb : wb);
}

Affine Affine::Inverse() const {
    // The cross products divided by the volume are the rows of the inverse matrix. Affine stores
    // columns, so the rows are transposed below. With a scale of 2 on all axes, yz is (4, 0, 0)
    // and the volume is 8, which gives 0.5.
    const Vector3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
    const float volume = engine::Dot(x, yz);
    const float over = std::abs(volume) > 1e-12f ? 1 / volume : 0;
    const Vector3 rx = yz * over, ry = zx * over, rz = xy * over;
    Affine inverse{{rx.x, ry.x, rz.x}, {rx.y, ry.y, rz.y}, {rx.z, ry.z, rz.z}, {}};
    // The move must be undone in the inverse's own axes, so this needs the finished columns.
    inverse.move = inverse.Direction(move) * -1;
    return inverse;
}

}  // namespace engine
