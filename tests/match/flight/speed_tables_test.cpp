/*
 * Looks up launch speeds by angle, height and distance, flies a simulated shuttle with each speed
 * until the prediction reports its end, and compares the distance covered with the one asked for.
 * The launches cover two drop types, with the good and the bad parameters of three swipe times.
 */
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
    const Fix64_3& launcher = config.actorPosInCourt.awayCoachBadmintonPos;
    const int launcherRow = config.GetHalfCourtRowColumn(launcher).row;
    struct Launch {
        ShotType type;
        Fix64 angle, height;
    };
    std::vector<Launch> launches;
    for (const ShotType type : {ShotType::Drop_Far, ShotType::Drop_Near})
        for (const SwipeTimeType time :
             {SwipeTimeType::Short, SwipeTimeType::Middle, SwipeTimeType::Long}) {
            const auto& good = config.GetHitParam(type, 0).GetNormalParamsBySwipeTime(time);
            launches.push_back({type, good[0], good[4]});
            const auto& bad = config.GetHitParam(type, launcherRow).GetBadParamsBySwipeTime(time);
            // A bad shot has a range of angles, so this takes the middle, rounded down: bounds of
            // 40 and 45 give 42. It starts at the launcher's own height.
            launches.push_back({type, Fix64::Floor((bad[0] + bad[1]) / 2), launcher.y});
        }
    for (const auto& [type, angle, height] : launches)
        for (const Fix64 distance : {Fix64(3.25), Fix64(6), Fix64(9.5), Fix64(12)}) {
            const auto speed =
                config.heightSpeedTableManager.TryGetSpeed(angle, height, distance, true);
            ASSERT_TRUE(speed);
            PredictedFlight flight{
                {0, height, 0},
                BadmintonSimulationCalculator::CalculateInitVelocity(angle, 0, *speed)};
            while (!flight.Step(config, type)) continue;
            // The flight starts at x = 0, so the final x is the distance: a target of 6 accepts
            // 5.8 to 6.2.
            EXPECT_NEAR(static_cast<float>(flight.position.x), static_cast<float>(distance), 0.2)
                << static_cast<float>(angle) << " degrees";
        }
}
