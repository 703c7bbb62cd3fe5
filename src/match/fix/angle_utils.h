// The angles of swipes on the screen, and the directions of moves on the court.
#pragma once

#include <boost/describe/enum.hpp>

#include "match/fix/fix64_3.h"

// The direction of a move, as seen by a player who looks along +z.
enum class Direction { F, B, L, R, FL, FR, BL, BR };
BOOST_DESCRIBE_ENUM(Direction, F, B, L, R, FL, FR, BL, BR)

class AngleUtils {
  public:
    // Screen angles, in degrees.
    static float NormalizeAngle(float angle);  // into [0, 360)
    static float AdjustMirrorAngle(float angle, bool isMirror);
    static float MapAngleToCustomRange(float angle);
    static float SmashMapAngleToCustomRange(float angle);
    static float ApplyLinearMapping(float x, float slope, float intercept) {
        return x * slope + intercept;
    }

    // Tilts a velocity by theta degrees. phi is the direction of the tilt, in degrees around the
    // velocity.
    static Fix64_3 TransformVelocity(const Fix64_3& baseVelocity, Fix64 theta, Fix64 phi);
    // Returns only L or R.
    static Direction GetLv0Direction(const Fix64_3& currentPos, const Fix64_3& targetPos,
                                     bool isMirrored);
    static Direction GetDirection(const Fix64_3& currentPos, const Fix64_3& targetPos,
                                  bool isMirrored);
};
