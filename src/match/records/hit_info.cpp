/*
 * Derives a hit's starting velocity from its two angles and its speed through the flight
 * simulation.
 */
#include "match/records/hit_info.h"

#include "match/flight/badminton_simulation.h"

Fix64_3 HitInfo::GetBaseVelocity() const {
    return BadmintonSimulationCalculator::CalculateInitVelocity(heightAngle, launchDirection,
                                                                speed);
}
