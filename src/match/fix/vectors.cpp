/*
 * Holds the vector and box functions that format text or rotate by an angle.
 */
#include <fmt/format.h>

#include "match/fix/fix64_2.h"
#include "match/fix/fix64_bounds.h"

std::string Fix64_2::ToString() const {
    return fmt::format("Fix64_2: ({},{})", x.ToString(), y.ToString());
}

// A positive angle turns from +x towards +y: (1, 0) turned by 90 degrees is about (0, 1).
Fix64_2 Fix64_2::Rotate(Fix64_2 a, Fix64 degrees) {
    const Fix64 angle = degrees * Fix64::DegreeToRad;
    const Fix64 cos = Fix64::Cos(angle), sin = Fix64::Sin(angle);
    return {a.x * cos - a.y * sin, a.x * sin + a.y * cos};
}

std::string Fix64_3::ToString() const {
    return fmt::format("Position: ({},{},{})", x.ToString(), y.ToString(), z.ToString());
}

Fix64_3 Fix64_3::Rotate(const Fix64_3& a, Fix64 degrees) {
    const Fix64_2 turned = Fix64_2::Rotate({a.x, a.y}, degrees);
    return {turned.x, turned.y, 0};
}

Fix64_3 Fix64_3::RotateToAlignY(const Fix64_3& yAxis, const Fix64_3& localDir) {
    // If yAxis equals up, the cross product is zero and Nomalize leaves it so. The angle is then 0
    // and the matrix below leaves localDir practically unchanged.
    const Fix64_3 axis = Cross(up, yAxis).Nomalize();
    const Fix64 angle = Fix64::Acos(Dot(up, yAxis));
    const Fix64 c = Fix64::Cos(angle), s = Fix64::Sin(angle), k = 1 - c;
    const auto [ax, ay, az] = axis;
    // Each Dot multiplies localDir by one row of the matrix for a rotation about an axis
    // (Rodrigues' formula).
    return {Dot(localDir, {c + ax * ax * k, ax * ay * k - az * s, ax * az * k + ay * s}),
            Dot(localDir, {ay * ax * k + az * s, c + ay * ay * k, ay * az * k - ax * s}),
            Dot(localDir, {az * ax * k - ay * s, az * ay * k + ax * s, c + az * az * k})};
}

std::string Fix64Bounds::ToString() const {
    return fmt::format("Center: {}, Size: {}, Extents: {}", center_.ToString(), size_.ToString(),
                       extents_.ToString());
}
