/*
 * Checks the prediction that tells players where and when they can meet the shuttle. Predict()
 * starts a FlightPath at a given flight, and PredictFlight() fills the points from it. The
 * expected values come from stepping the same flight separately with the simulation. The last test
 * uses the flight code to check that the settings for smashes keep the shuttle inside the court.
 */
#include "match/flight/flight_prediction.h"

#include <gtest/gtest.h>

#include "match/flight/badminton_simulation.h"
#include "match/tuning/match_tuning.h"

class FlightPredictionTest : public testing::Test {
  protected:
    FlightPredictionTest() { EXPECT_TRUE(tuning.Load("content").empty()); }

    // Returns the start of a shot by the home player, 1 m above the middle of the home half.
    static PredictedFlight Launch(Fix64 angle, Fix64 speed) {
        return {{0, 1, Fix64(-3.35)},
                BadmintonSimulationCalculator::CalculateInitVelocity(angle, 90, speed)};
    }

    bool Predict(const PredictedFlight& start, ShotType shotType, int gameFrame = 0) {
        path.SetNow(start, shotType);
        return PredictFlight(config, true, gameFrame, path, points);
    }

    MatchTuning tuning;
    // Refers to the tuning above, so a test that changes tuning.baseConfig also changes what
    // Predict() uses.
    const BadmintonBaseConfig& config = tuning.baseConfig;
    FlightPath path{config};
    PredictionPoints points;
};

TEST_F(FlightPredictionTest, PredictionMatchesTheSimulatedFlight) {
    PredictedFlight simulated = Launch(50, 11);
    ASSERT_TRUE(Predict(simulated, ShotType::Drop_Far, 100));

    // The shuttle can be smashed until it falls below a minimum height. The prediction must contain
    // this position.
    Fix64_3 smash, highest;
    int steps = 0;
    for (bool landed = false; !landed; ++steps) {
        const Fix64 before = simulated.position.y,
                    interval = GameConfig::GetInstance().gameLogicInterval;
        // The factor depends on the time since the shot, so it is calculated anew for each step,
        // starting at time 0.
        landed = BadmintonSimulationCalculator::Motion(
            simulated.velocity, simulated.position, interval,
            config.GetResistenceDecresasingRate(ShotType::Drop_Far, interval * steps));
        const Fix64 minHeight = config.hitBaseParamConfig.minSmashHeight;
        // Only a fall through the minimum height counts. The shot may also cross this height while
        // rising, but then the earlier position is below it.
        if (before >= minHeight && simulated.position.y < minHeight) smash = simulated.position;
        if (simulated.position.y > highest.y) highest = simulated.position;
    }
    ASSERT_GT(smash.y, 0) << "the shot flies too low for this test";
    // The offsets lead from the player to the shuttle. Subtracting them gives the place where the
    // player has to be.
    EXPECT_EQ(points.smashPoint, smash - config.hitBaseParamConfig.standSmashPointOffset);
    EXPECT_EQ(points.backHandSmashPoint,
              smash - config.hitBaseParamConfig.standSmashPointOffsetBackHand);
    EXPECT_EQ(points.maxHeightPoint, highest);
    EXPECT_EQ(points.fallPoint, simulated.position.ProjectXZ());
    EXPECT_EQ(points.missPoint, simulated.position - config.hitBaseParamConfig.missPointOffset);
    // The loop also counts the landing step, so that step has the index steps - 1. A flight of 60
    // steps that starts at frame 100 gives 159. All eight numbers fall back to this landing frame
    // here.
    for (const int frame : {points.leaveFlySmashFrame, points.leaveSmashFrame,
                            points.enterFlySmashFrame, points.enterSmashFrame, points.smashFrame,
                            points.flySmashFrame, points.dropFarFrame, points.dropNearFrame})
        EXPECT_EQ(frame, 100 + steps - 1);
}

TEST_F(FlightPredictionTest, KeepsBackHandPointsThatTheShuttleDoesNotReach) {
    points.backHandSmashPoint = {1, 2, 3};
    points.smashPoint = {1, 2, 3};
    points.Reset();
    EXPECT_TRUE(points.IsEmpty());
    // This shot stays too low for a smash. The normal smash point is empty then, but the backhand
    // point survives both Reset() and the prediction. IsEmpty() does not look at it.
    ASSERT_TRUE(Predict(Launch(10, 6), ShotType::Drop_Near));
    EXPECT_FALSE(points.IsEmpty());
    EXPECT_EQ(points.smashPoint, Fix64_3());
    EXPECT_EQ(points.backHandSmashPoint, Fix64_3(1, 2, 3));
}

TEST_F(FlightPredictionTest, GivesUpOnAShotThatNeverLands) {
    tuning.baseConfig.shotType2HitConfig[ShotType::Drop_Far].resistanceDecreasingParam = {0, 0, 1};
    // The search must end by itself and report failure, since no landing would ever stop it.
    EXPECT_FALSE(Predict(Launch(45, 10), ShotType::Drop_Far));
    EXPECT_EQ(points.fallPoint, Fix64_3());
}

TEST_F(FlightPredictionTest, PathStartsAgainIfTheShuttleDoesNotMoveAsPredicted) {
    path.SetNow(Launch(50, 11), ShotType::Drop_Far);
    const PredictedFlight predicted = path.After(10);
    PredictedFlight slowed = predicted;  // by the net
    slowed.velocity = slowed.velocity * Fix64::Half;
    // The rows build on each other through the state of the path. First the shuttle is where it
    // was predicted, then only its velocity differs, and at last only the shot type. In each case
    // After(0) must be the current flight, and the following frames must match a fresh simulation.
    for (const auto& [now, shotType] : {std::pair(predicted, ShotType::Drop_Far),
                                        {slowed, ShotType::Drop_Far},
                                        {slowed, ShotType::Stand_Smash}}) {
        path.SetNow(now, shotType);
        PredictedFlight simulated = now;
        for (int frame = 0; frame < 20; ++frame, simulated.Step(config, shotType))
            EXPECT_EQ(path.After(frame).position, simulated.position) << frame;
    }
}

// On large screens, players swipe nearly every smash with full strength.
TEST_F(FlightPredictionTest, StrongestSmashesLandInside) {
    const Fix64 backLine = config.courtData.venueBounds.Max().z;
    for (const ShotType shot : {ShotType::Stand_Smash, ShotType::Fly_Smash})
        for (const SwipeTimeType time : {SwipeTimeType::Short, SwipeTimeType::Middle})
            for (const int row : {0, 1}) {
                const auto& strongest =
                    config.GetHitParam(shot, row).GetNormalParamsBySwipeTime(time);
                // The court reaches from -backLine to backLine, and row 0 lies at the home back
                // line. The front edge of a row is nearest to the opponent's back line, so a smash
                // from there lands furthest back.
                const Fix64 frontOfRow = (row + 1) * config.GetGridSize().depth - backLine;
                // Entries 1 and 3 are the upper limits of the height angle and the speed. Launch()
                // supplies only the velocity here.
                PredictedFlight flight{{0, config.GetHitHeight(shot, row, time), frontOfRow},
                                       Launch(strongest[1], strongest[3]).velocity};
                while (!flight.Step(config, shot)) continue;
                EXPECT_LT(flight.position.z, backLine) << "row " << row;
            }
}
