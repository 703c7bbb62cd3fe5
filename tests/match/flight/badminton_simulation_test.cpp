/*
 * Checks the formula that moves the shuttle by one time step. Motion() changes velocity and
 * position in place and returns true in the step in which the shuttle lands. Its last argument
 * scales gravity and drag.
 */
#include "match/flight/badminton_simulation.h"

#include <gtest/gtest.h>

using Calculator = BadmintonSimulationCalculator;

static Fix64_3 Raw(int64_t x, int64_t y, int64_t z) {
    return {Fix64::FromRaw(x), Fix64::FromRaw(y), Fix64::FromRaw(z)};
}

// The float literal matters: the double 0.02 gives a different raw value and could change the
// exact results.
constexpr Fix64 Step(0.02f);

TEST(Flight, LaunchVelocityIsBitExact) {
    EXPECT_EQ(Calculator::CalculateInitVelocity(50, 110, 12),
              Raw(-11330792817, 39481630116, 31131096379));
    // Direction 90 points along z. The sideways part is not exactly 0 but -380 raw steps.
    EXPECT_EQ(Calculator::CalculateInitVelocity(0, 90, 10), Raw(-380, 0, 10ll << 32));
}

TEST(Flight, LandsOnceAtABitExactPosition) {
    Fix64_3 position(0, 1, 0), velocity = Calculator::CalculateInitVelocity(45, 0, 10);
    for (int step = 1; step <= 120; ++step) {
        // The landing is reported in step 100 only, although the loop goes on. The position is not
        // moved back to the floor: y is about -0.05.
        EXPECT_EQ(Calculator::Motion(velocity, position, Step, 1), step == 100);
        if (step == 100) {
            EXPECT_EQ(position, Raw(20732679523, -229738295, 0));
        }
    }
}

TEST(Flight, FliesStraightWithoutGravityAndDrag) {
    Fix64_3 position(0, 1, 0), velocity(1, 2, 3);
    Calculator::Motion(velocity, position, Fix64::Half, 0);
    EXPECT_EQ(velocity, Fix64_3(1, 2, 3));
    EXPECT_EQ(position, Fix64_3(Fix64::Half, 2, Fix64(1.5)));
}

TEST(Flight, ShuttleAtRestStartsToFall) {
    Fix64_3 position(0, 1, 0), velocity;
    EXPECT_FALSE(Calculator::Motion(velocity, position, Fix64::Half, 1));
    // The position changes with the velocity from before the step, so a shuttle at rest gains
    // speed first and moves one step later.
    EXPECT_EQ(velocity, Fix64_3(0, Fix64(-4.98f) * Fix64::Half, 0));
    EXPECT_EQ(position, Fix64_3(0, 1, 0));
}

TEST(Flight, FloatFlightStaysCloseToTheFixedPointFlight) {
    Fix64_3 position(0, 1, 0), velocity = Calculator::CalculateInitVelocity(45, 30, 10);
    engine::Vector3 shownPosition(position), shownVelocity(velocity);
    // Each round advances both flights by one step. The loop ends when the fixed-point flight
    // lands, so the float flight makes its landing step after the loop.
    while (!Calculator::Motion(velocity, position, Step, 1))
        EXPECT_FALSE(Calculator::Motion(shownVelocity, shownPosition, 0.02f));
    EXPECT_TRUE(Calculator::Motion(shownVelocity, shownPosition, 0.02f));
    EXPECT_LT(engine::Length(shownPosition - engine::Vector3(position)), 1e-3f);
}
