// Calculates the flight of a shuttle with gravity and air drag, step by step. The shuttle in play,
// the prediction of its landing and the tables of launch speeds all use these functions.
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
    // Returns the velocity at the start of a flight. Angles are in degrees: launchAngle is the
    // angle above the ground, launchDirection is 0 along +x and 90 along +z.
    static Fix64_3 CalculateInitVelocity(Fix64 launchAngle, Fix64 launchDirection,
                                         Fix64 launchSpeed);

    // Advances the velocity and the position by dt seconds. resistanceDecreasingRate is a factor
    // for gravity and drag. Returns true if the shuttle reached the ground in this step.
    static bool Motion(Fix64_3& velocity, Fix64_3& position, Fix64 dt,
                       Fix64 resistanceDecreasingRate,
                       const BaseBadmintonSimulationConfig& config = DefaultSimulation);
    // The same calculation with floats, for shuttles that are only shown and don't affect a match.
    static bool Motion(engine::Vector3& velocity, engine::Vector3& position, float dt,
                       const BaseBadmintonSimulationConfig& config = DefaultSimulation);
};
