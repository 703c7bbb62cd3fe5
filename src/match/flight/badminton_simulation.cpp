/*
 * Moves a shuttle by one time step per call, under gravity and a drag that grows with the square
 * of the speed. The calculator keeps no state: the caller owns velocity and position and passes
 * them in again for the next step. CalculateInitVelocity can supply the velocity for the first
 * one.
 */
#include "match/flight/badminton_simulation.h"

// Splits the speed into a vertical and a ground part, then splits the ground part into x and z.
// Speed 20 at 30 degrees in direction 0 gives y = 10 and x of about 17.3.
Fix64_3 BadmintonSimulationCalculator::CalculateInitVelocity(Fix64 launchAngle,
                                                             Fix64 launchDirection,
                                                             Fix64 launchSpeed) {
    const Fix64 angle = launchAngle * Fix64::DegreeToRad;
    const Fix64 direction = launchDirection * Fix64::DegreeToRad;
    const Fix64 groundSpeed = launchSpeed * Fix64::Cos(angle);
    return {groundSpeed * Fix64::Cos(direction), launchSpeed * Fix64::Sin(angle),
            groundSpeed * Fix64::Sin(direction)};
}

// Returns the change during dt. Fixed-point products are rounded down, so the sign is removed first
// to treat both directions alike.
static Fix64 Change(Fix64 rate, Fix64 dt) {
    return rate < 0 ? -(-rate * dt) : rate * dt;
}
static Fix64_3 Change(const Fix64_3& rate, Fix64 dt) {
    return {Change(rate.x, dt), Change(rate.y, dt), Change(rate.z, dt)};
}

// Don't reorder these multiplications: each product is rounded, so another order would change the
// results of matches.
bool BadmintonSimulationCalculator::Motion(Fix64_3& velocity, Fix64_3& position, Fix64 dt,
                                           Fix64 resistanceDecreasingRate,
                                           const BaseBadmintonSimulationConfig& config) {
    const Fix64 speed = velocity.Magnitude();
    // At rest the inverse stays 0 instead of dividing by zero, which leaves gravity alone.
    const Fix64 inverse = speed == 0 ? speed : 1 / speed;
    // With the default values this is about 0.00164 * speed * speed, so at 10 m/s the drag slows
    // the shuttle by about 30 m/s per second.
    const Fix64 drag = Fix64::Half * config.dragCoefficient * config.airDensity *
                       config.frontalArea * speed * speed;
    // Drag adds to gravity while the shuttle rises and works against it while it falls.
    const Fix64 fall = -config.gravity - drag * (velocity.y * inverse) * config.invvMass;
    const Fix64_3 acceleration = {
        -drag * velocity.x * inverse * config.invvMass * resistanceDecreasingRate,
        fall * resistanceDecreasingRate,
        -drag * velocity.z * inverse * config.invvMass * resistanceDecreasingRate};

    // Must come before the position changes, as it needs the old height. A shuttle that already is
    // at or below the ground doesn't land again.
    const bool landed = position.y > 0 && position.y + velocity.y * dt <= 0;
    // The position moves with the velocity from before this step; swapping the two updates would
    // change each flight.
    position += Change(velocity, dt);
    velocity += Change(acceleration, dt);
    return landed;
}

bool BadmintonSimulationCalculator::Motion(engine::Vector3& velocity, engine::Vector3& position,
                                           float dt, const BaseBadmintonSimulationConfig& config) {
    const float mass = static_cast<float>(config.mass), speed = engine::Length(velocity);
    // The force of the air drag, divided by the speed.
    const float drag = speed * static_cast<float>(config.dragCoefficient) * 0.5f *
                       static_cast<float>(config.airDensity) *
                       static_cast<float>(config.frontalArea);
    const float height = position.y;
    position = position + velocity * dt;
    // drag already contains the speed once, so multiplying it by the velocity gives the square
    // without a division by the speed.
    velocity = velocity + (velocity * (-drag / mass) +
                           engine::Vector3(0, -static_cast<float>(config.gravity), 0)) *
                              dt;
    return position.y <= 0 && height > 0;
}
