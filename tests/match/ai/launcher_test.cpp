/*
 * Tests an away player that works as a ball machine and feeds shuttles to the home player. Begin()
 * starts a match with this machine, and NextShot() takes one shot after another from it by
 * switching the match state by hand. The tests check the interval between shots and how the
 * launcher weights select type and quality.
 */
#include "engine/tasks/random.h"
#include "support/match_test.h"

using enum ShotType;

class LauncherTest : public MatchTest {
  protected:
    RVGameLogic& Begin() {
        away.robotBehaviors[0].targetRangeDistance = {0.5};
        away.robotBehaviors[0].targetRangeRatio = {1};
        Start();
        Away().isCoach = true;
        Away().DoThink();
        logic->gameData.SetServePlayer(false, true);
        Home().DoThink();
        return *logic;
    }
    // Waits until the machine has launched the next shuttle, and returns this shot. Then ends the
    // rally.
    HitInfo NextShot() {
        logic->SetState(GameState::READY);
        while (!Shuttle().hasBeenServed) Frame();
        // The hit is copied before the state changes, so ending the rally cannot alter the
        // returned shot.
        const HitInfo hit = Shuttle().lastHitInfo;
        logic->SetState(GameState::SINGLE_FINISH);
        return hit;
    }
};

TEST_F(LauncherTest, FeedsAShuttleWheneverNoneIsInPlay) {
    away.launcher.interval = 30;
    Begin();
    // The interval is 30 frames, so the shuttle still rests at the coach's position after 29. The
    // next frame launches it.
    Frames(29);
    EXPECT_FALSE(Shuttle().hasBeenServed);
    EXPECT_EQ(Shuttle().curPosition, tuning->baseConfig.actorPosInCourt.awayCoachBadmintonPos);
    Frame();
    EXPECT_TRUE(Shuttle().hasBeenServed);
    EXPECT_EQ(logic->curState, GameState::SINGLE_NORMAL);
    EXPECT_LT(Shuttle().curVelocity.z, 0) << "towards the player";
    EXPECT_EQ(Shuttle().lastHitInfo.hitPoint.y, Fix64(1.9f));
    while (logic->curState == GameState::SINGLE_NORMAL) Frame();
    EXPECT_LT(Shuttle().curPosition.z, 0);
    while (logic->curState != GameState::READY) Frame();
    Frames(30);
    EXPECT_TRUE(Shuttle().hasBeenServed);
}

TEST_F(LauncherTest, ChoosesShotsByWeight) {
    engine::Random::Seed(1);
    // The weights form pairs of a good and a bad shot: index 2 is a good Drop_Far, 5 a bad
    // Drop_Near and 8 a good Fly_Smash. They add up to 4, so 400 shots give about 200, 100 and
    // 100.
    away.launcher = {.interval = 1, .battingWeight = {0, 0, 2, 0, 0, 1, 0, 0, 1, 0}};
    Begin();
    std::map<std::pair<ShotType, bool>, int> counts;
    for (int i = 0; i < 400; ++i) {
        const HitInfo hit = NextShot();
        ++counts[{hit.shotType, hit.IsBadShot()}];
    }
    EXPECT_EQ(counts.size(), 3u);
    EXPECT_NEAR((counts[{Drop_Far, false}]), 200, 40);
    EXPECT_NEAR((counts[{Drop_Near, true}]), 100, 40);
    EXPECT_NEAR((counts[{Fly_Smash, false}]), 100, 40);
}

TEST_F(LauncherTest, FeedsClearsIfThereAreNoShotWeights) {
    away.launcher = {.interval = 1};
    Begin();
    EXPECT_EQ(NextShot().shotType, Drop_Far);
    EXPECT_FALSE(NextShot().IsBadShot());
    Away().ballMachine = Configs::BallMachine::BadBall;
    EXPECT_TRUE(NextShot().IsBadShot());
    Away().actorInfo.launcher.battingWeight = {0, 0};
    EXPECT_EQ(NextShot().shotType, Serve);
    // Index 10 lies behind the five pairs at 0 to 9. The bad shot of the last pair is expected for
    // it.
    Away().actorInfo.launcher.battingWeight = {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1};
    const HitInfo last = NextShot();
    EXPECT_EQ(last.shotType, Fly_Smash);
    EXPECT_TRUE(last.IsBadShot());
}
