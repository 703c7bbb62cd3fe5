/*
 * Checks the helpers that convert swipe angles, tilt velocities and name the direction between two
 * points. Some results are compared as raw Fix64 values, so a change in the last bit is noticed.
 */
#include "match/fix/angle_utils.h"

#include <gtest/gtest.h>

TEST(AngleUtils, NormalizesAndMapsScreenAngles) {
    EXPECT_EQ(AngleUtils::NormalizeAngle(-30), 330);
    EXPECT_EQ(AngleUtils::NormalizeAngle(720), 0);
    EXPECT_EQ(AngleUtils::AdjustMirrorAngle(190, true), 170);
    EXPECT_EQ(AngleUtils::AdjustMirrorAngle(190, false), 10);
    EXPECT_EQ(AngleUtils::AdjustMirrorAngle(180, true), 180);
    // Angles are squeezed towards 90, more strongly below it: 60 is 30 away and ends 15 away,
    // while 120 ends 18 away.
    EXPECT_FLOAT_EQ(AngleUtils::SmashMapAngleToCustomRange(60), 75);
    EXPECT_FLOAT_EQ(AngleUtils::SmashMapAngleToCustomRange(90), 90);
    EXPECT_FLOAT_EQ(AngleUtils::SmashMapAngleToCustomRange(120), 108);
}

TEST(AngleUtils, TiltedVelocitiesAreBitExact) {
    const auto raw = [](Fix64_3 v) { return std::array{v.x.GetRaw(), v.y.GetRaw(), v.z.GetRaw()}; };
    using Raw = std::array<int64_t, 3>;
    // A tilt of 3 degrees turns the velocity sideways and keeps its length of about 9.43, so x
    // becomes 9.43 * sin(3°) = 0.494.
    EXPECT_EQ(raw(AngleUtils::TransformVelocity({0, 5, 8}, 3, 0)),
              (Raw{2120581797, 21445405909, 34312649549}));
    // Even without a tilt the result is not exactly the input: y is 50 raw steps below 5.
    EXPECT_EQ(raw(AngleUtils::TransformVelocity({0, 5, 8}, 0, 0)),
              (Raw{0, 21474836430, 34359738388}));
}

TEST(AngleUtils, FindsOneOfEightDirections) {
    using enum Direction;
    const std::tuple<int, int, Direction, Direction> cases[] = {
        {0, 1, F, B},   {0, -1, B, F},    {-1, 0, L, R},   {1, 0, R, L},   {-1, 1, FL, BR},
        {1, 1, FR, BL}, {-1, -1, BL, FR}, {1, -1, BR, FL}, {-9, -1, L, R}, {0, 0, R, L},
    };
    for (const auto& [x, z, direction, mirrored] : cases) {
        // Starting away from the origin shows that only the difference between the points counts.
        // Equal points give R.
        const Fix64_3 from(7, 0, -2), to = from + Fix64_3(x, 0, z);
        EXPECT_EQ(AngleUtils::GetDirection(from, to, false), direction) << x << ", " << z;
        EXPECT_EQ(AngleUtils::GetDirection(from, to, true), mirrored) << x << ", " << z;
        EXPECT_EQ(AngleUtils::GetLv0Direction(from, to, false), x < 0 ? L : R);
        EXPECT_EQ(AngleUtils::GetLv0Direction(from, to, true), x < 0 ? R : L);
    }
}
