#include "match/flight/speed_tables.h"

#include <gtest/gtest.h>

#include "match/flight/badminton_simulation.h"
#include "match/flight/flight_prediction.h"
#include "match/tuning/match_tuning.h"

// Checks that a shot with a speed from the stored tables lands at the expected distance. If the
// flight of clears or drops has changed, calculate the tables again with `./dev speeds`.
TEST(SpeedTablesTest, StoredSpeedsReachTheirDistance) {
    MatchTuning tuning;
    ASSERT_TRUE(tuning.Load("content").empty());
    const BadmintonBaseConfig& config = tuning.baseConfig;
    const Fix64 launcherHeight = config.actorPosInCourt.awayCoachBadmintonPos.y;
    const struct {
        ShotType type;
        Fix64 angle, height;
    } launches[] = {{ShotType::Drop_Far, 42, Fix64(1.6f)},
                    {ShotType::Drop_Far, 47, Fix64(1.6f)},
                    {ShotType::Drop_Near, 30, Fix64(1.6f)},
                    {ShotType::Drop_Far, 42, launcherHeight},
                    {ShotType::Drop_Near, 50, launcherHeight}};
    for (const auto& [type, angle, height] : launches)
        for (const Fix64 distance : {Fix64(3.25), Fix64(6), Fix64(9.5), Fix64(12)}) {
            const auto speed =
                config.heightSpeedTableManager.TryGetSpeed(angle, height, distance, true);
            ASSERT_TRUE(speed);
            PredictedFlight flight{
                {0, height, 0},
                BadmintonSimulationCalculator::CalculateInitVelocity(angle, 0, *speed)};
            while (!flight.Step(config, type)) continue;
            EXPECT_NEAR(static_cast<float>(flight.position.x), static_cast<float>(distance), 0.2)
                << static_cast<float>(angle) << " degrees";
        }
}
