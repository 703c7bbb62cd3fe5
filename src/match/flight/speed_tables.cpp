/*
 * Inverts the flight simulation: it can tell where a shot of a given speed lands, but aiming needs
 * the speed for a given distance. BuildSpeedTables() first collects the distinct launches of each
 * shot type, then fills one table per launch. For each distance in a table, FindSpeed() repeats
 * simulated flights through LandingDistance() until the speed is narrow enough.
 */
#include "match/flight/speed_tables.h"

#include <algorithm>
#include <set>

#include "match/flight/badminton_simulation.h"
#include "match/flight/flight_prediction.h"

namespace {

// Returns how far away from the hit the shot lands, in metres.
Fix64 LandingDistance(const BadmintonBaseConfig& config, ShotType shotType, Fix64 angle,
                      Fix64 height, Fix64 speed) {
    // The flight starts at x = 0 in direction 0, which is along +x, so its final x is the
    // distance.
    PredictedFlight flight{{0, height, 0},
                           BadmintonSimulationCalculator::CalculateInitVelocity(angle, 0, speed)};
    for (int i = 0; i < PredictedFlight::MaxFrames; ++i)
        if (flight.Step(config, shotType)) break;
    return flight.position.x;
}

// Bisection, which relies on faster shots landing further away. Twenty rounds narrow the range of
// 150 to about 0.00014. If 75 flies too far, the next try is 37.5.
Fix64 FindSpeed(const BadmintonBaseConfig& config, ShotType shotType, Fix64 angle, Fix64 height,
                Fix64 distance) {
    Fix64 low = 0, high = 150;
    for (int round = 0; round < 20; ++round) {
        const Fix64 middle = (low + high) / 2;
        (LandingDistance(config, shotType, angle, height, middle) > distance ? high : low) = middle;
    }
    // The upper limit is a speed that was seen to fly beyond the distance. If even the fastest
    // tries fall short, it is still 150.
    return high;
}

}  // namespace

HeightSpeedTableManager BuildSpeedTables(const BadmintonBaseConfig& config) {
    HeightSpeedTableManager tables;
    const Fix64_3& launcher = config.actorPosInCourt.awayCoachBadmintonPos;
    const int launcherRow = config.GetHalfCourtRowColumn(launcher).row;
    for (const ShotType shotType : {ShotType::Drop_Far, ShotType::Drop_Near}) {
        // A set, because different rows and swipe times often share a launch, and each simulation
        // is needed only once.
        std::set<std::pair<Fix64, Fix64>> launches;  // pairs of launch angle and height
        for (int row = 0; row < config.hitAreaParamConfig.segmentationCount; ++row) {
            const HitShotParam& param = config.GetHitParam(shotType, row);
            for (const auto* times :
                 {&param.normalHitParamBySwipTime, &param.badQualityHitParamBySwipTime})
                for (const auto& [weakAngle, strongAngle, minSpeed, maxSpeed, height] : *times) {
                    // The angle for a weak hit can be the larger one, so the two are sorted first.
                    const auto [lowest, highest] = std::minmax(weakAngle, strongAngle);
                    // Starts at a whole degree: a range from 42.5 to 45 gives 42, 43, 44 and 45.
                    for (Fix64 angle = Fix64::Floor(lowest); angle <= highest; angle += 1) {
                        launches.insert({angle, height});
                        if (row == launcherRow) launches.insert({angle, launcher.y});
                    }
                }
        }
        for (const auto& [angle, height] : launches) {
            HeightSpeedTableBuilder table(angle, height);
            for (std::size_t i = 0; i < table.speeds.size(); ++i)
                table.speeds[i] = FindSpeed(config, shotType, angle, height, table.distances[i]);
            tables.Add({angle, height, table.distances, table.speeds});
        }
    }
    return tables;
}
