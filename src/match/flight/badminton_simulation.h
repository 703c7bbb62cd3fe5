// The shuttle's flight: gravity and air drag, one explicit step at a time. The live shuttle, the
// prediction of its landing and the launch-speed tables all take the same steps.
#pragma once

#include "match/fix/fix64_3.h"

struct BaseBadmintonSimulationConfig {
    Fix64 mass = Fix64(0.0055f);
    Fix64 gravity = Fix64(4.98f);
    Fix64 dragCoefficient = Fix64(0.7f);
    Fix64 airDensity = Fix64(1.3f);
    Fix64 frontalArea = Fix64(0.0036f);
    Fix64 invvMass = 1 / mass;
};

inline constexpr BaseBadmintonSimulationConfig DefaultSimulation;

class BadmintonSimulationCalculator {
  public:
    // Angles are degrees: the launch above the ground; the direction 0 along +x, 90 along +z.
    static Fix64_3 CalculateInitVelocity(Fix64 launchAngle, Fix64 launchDirection,
                                         Fix64 launchSpeed);

    // Moves both on by dt seconds; the rate scales gravity and drag. True when the shuttle came
    // down to the ground in this step.
    static bool Motion(Fix64_3& velocity, Fix64_3& position, Fix64 dt,
                       Fix64 resistanceDecreasingRate,
                       const BaseBadmintonSimulationConfig& config = DefaultSimulation);
    // The same in floats, for a shuttle that is only shown.
    static bool Motion(engine::Vector3& velocity, engine::Vector3& position, float dt,
                       const BaseBadmintonSimulationConfig& config = DefaultSimulation);
};
