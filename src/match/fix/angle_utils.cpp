/*
 * Brings swipe angles into the ranges that shots use, turns velocities, and names the direction of
 * a run. The conversions of swipe angles first pass through NormalizeAngle(), so they also accept
 * negative angles and full turns.
 */
#include "match/fix/angle_utils.h"

#include <cmath>

float AngleUtils::NormalizeAngle(float angle) {
    // fmod() keeps the sign of the angle: -30 stays -30 and becomes 330 below.
    const float rest = std::fmod(angle, 360.0f);
    return rest < 0 ? rest + 360 : rest;
}

float AngleUtils::AdjustMirrorAngle(float angle, bool isMirror) {
    angle = NormalizeAngle(angle);
    if (angle <= 180) return angle;
    // 200 becomes 160 if mirrored, otherwise 20.
    return isMirror ? 360 - angle : angle - 180;
}

float AngleUtils::MapAngleToCustomRange(float angle) {
    // Narrows 0 to 180 down to 50 to 130, and 90 stays 90.
    return ApplyLinearMapping(NormalizeAngle(angle), 0.44444445f, 50);
}

float AngleUtils::SmashMapAngleToCustomRange(float angle) {
    angle = NormalizeAngle(angle);
    // Pulls flat angles towards 90: 30 becomes 55, and 160 becomes 138.
    if (angle < 80) return ApplyLinearMapping(angle, 0.6666667f, 35);
    return angle >= 100 ? ApplyLinearMapping(angle, 0.75f, 18) : angle;
}

Fix64_3 AngleUtils::TransformVelocity(const Fix64_3& baseVelocity, Fix64 theta, Fix64 phi) {
    const Fix64 t = theta * Fix64::DegreeToRad, p = phi * Fix64::DegreeToRad;
    // A unit vector tilted by theta from the y axis. Aligning that axis with the velocity carries
    // the tilt over.
    const Fix64_3 local(Fix64::Sin(t) * Fix64::Cos(p), Fix64::Cos(t),
                        Fix64::Sin(t) * Fix64::Sin(p));
    return Fix64_3::RotateToAlignY(baseVelocity.Nomalize(), local) * baseVelocity.Magnitude();
}

Direction AngleUtils::GetLv0Direction(const Fix64_3& currentPos, const Fix64_3& targetPos,
                                      bool isMirrored) {
    return (targetPos.x < currentPos.x) != isMirrored ? Direction::L : Direction::R;
}

Direction AngleUtils::GetDirection(const Fix64_3& currentPos, const Fix64_3& targetPos,
                                   bool isMirrored) {
    using enum Direction;
    struct Sector {
        Fix64 from;
        Direction direction, opposite;
    };
    // Sorted by descending lower limit. L appears twice because it spans 180 and -180, and
    // MinValue guarantees that the search ends. An offset of (1, 1) has 45 degrees and gives FR.
    static constexpr Sector Sectors[] = {
        {Fix64(157.5f), L, R},  {Fix64(112.5f), FL, BR},  {Fix64(67.5f), F, B},
        {Fix64(22.5f), FR, BL}, {Fix64(-22.5f), R, L},    {Fix64(-67.5f), BR, FL},
        {Fix64(-112.5f), B, F}, {Fix64(-157.5f), BL, FR}, {Fix64::MinValue, L, R},
    };
    const Fix64_3 offset = targetPos - currentPos;
    const Fix64 angle = Fix64::Atan2(offset.z, offset.x) * Fix64::Rad2Deg;
    const Sector* sector = Sectors;
    while (angle < sector->from) ++sector;
    return isMirrored ? sector->opposite : sector->direction;
}
