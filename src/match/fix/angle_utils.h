// Calculations with directions: the angles of swipes on the screen, and the directions in which
// actors run on the court.
#pragma once

#include <boost/describe/enum.hpp>

#include "match/fix/fix64_3.h"

// The direction of a run: forwards, backwards, left, right and the diagonals, as seen by a player
// who looks along +z.
enum class Direction { F, B, L, R, FL, FR, BL, BR };
BOOST_DESCRIBE_ENUM(Direction, F, B, L, R, FL, FR, BL, BR)

class AngleUtils {
  public:
    // Convert the angle of a swipe on the screen. All angles are in degrees.
    static float NormalizeAngle(float angle);  // returns an angle in [0, 360)
    static float AdjustMirrorAngle(float angle, bool isMirror);
    static float MapAngleToCustomRange(float angle);
    static float SmashMapAngleToCustomRange(float angle);
    static float ApplyLinearMapping(float x, float slope, float intercept) {
        return x * slope + intercept;
    }

    // Turns a velocity by theta degrees away from its direction. phi chooses the side to which it
    // turns: an angle around the original direction, also in degrees.
    static Fix64_3 TransformVelocity(const Fix64_3& baseVelocity, Fix64 theta, Fix64 phi);
    // Returns L or R: the side on which the target is, as seen from the current position.
    static Direction GetLv0Direction(const Fix64_3& currentPos, const Fix64_3& targetPos,
                                     bool isMirrored);
    static Direction GetDirection(const Fix64_3& currentPos, const Fix64_3& targetPos,
                                  bool isMirrored);
};
