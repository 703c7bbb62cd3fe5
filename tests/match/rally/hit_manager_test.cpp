/*
 * Checks how a swipe of the home player turns into a shot: its type, where it lands, how far the
 * player reaches and in which frame the hit happens. A swipe waits in waitToHit until TryHitWait
 * turns it into the match's hitInfo, and the shuttle's OnHit then starts the flight. Some tests
 * take these steps by hand to control the exact position of the shuttle. Others let the frames do
 * it.
 */
#include "config/tables/skill_effect.h"
#include "match/match_guide.h"
#include "support/match_test.h"

// The match is not started here, because several tests first change the home player or the tuning.
class HitManagerTest : public MatchTest {
  protected:
    // Swipes a smash while the shuttle is `height` metres above the player's feet. Returns the type
    // of shot that is played.
    ShotType SwipeSmash(double height) {
        // Removes the hit of an earlier call, so that the returned type belongs to this swipe.
        logic->hitInfo = {};
        Shuttle().curPosition = Home().props.position + Fix64_3(0, Fix64(height), 0);
        Home().hitMgr.waitToHit = {.shotType = ShotType::Stand_Smash,
                                   .swipeTimeType = SwipeTimeType::Middle};
        // Called directly and not through a frame, in which the shuttle would move away from the
        // chosen height.
        Home().hitMgr.TryHitWait();
        return logic->hitInfo.shotType;
    }
    // Lets the opponent hit a high shot, so that the shuttle is in the air for some time.
    void StartOpponentsShot() {
        Fly(Away(), ShotType::Drop_Far, {0, 2, 3}, {0, 8, -12});
        Frame();
    }
};

TEST_F(HitManagerTest, SmashOfALowShuttleBecomesABadShot) {
    Start();
    StartOpponentsShot();
    EXPECT_EQ(SwipeSmash(2.1), ShotType::Stand_Smash);
    EXPECT_EQ(SwipeSmash(1.5), ShotType::Bad);
}

TEST_F(HitManagerTest, ActorWithTheSkillJumpSmashesHighShuttlesAndBadShots) {
    Configs::SkillEffect jump;
    jump.EffectType = {static_cast<int>(SkillEffectType::FlySmash)};
    // The list holds a pointer to the local effect, which therefore has to exist as long as the
    // match uses it.
    home.skillEffectList = {&jump};
    Start();
    StartOpponentsShot();
    // The skill alone does not change the shot. It takes a higher shuttle, or a bad shot by the
    // opponent as in the last check.
    EXPECT_EQ(SwipeSmash(2.1), ShotType::Stand_Smash);
    EXPECT_EQ(SwipeSmash(2.5), ShotType::Fly_Smash);
    Shuttle().lastHitInfo.shotQualityLevel = RVBattleConst::BAD_QUALITY;
    EXPECT_EQ(SwipeSmash(2.1), ShotType::Fly_Smash);
}

// Beginners swipe too far to the side, too weakly or too strongly, from anywhere on the court.
TEST_F(HitManagerTest, ShotsThatALessonTeachesLandInside) {
    struct Lesson : MatchGuide {
        bool IsShotTaught(ShotType) const override { return true; }
    } lesson;
    MatchGuide::Use(&lesson);
    Start();
    // Plays the shot and waits until the shuttle lands. The opponent does not return it.
    const auto winsPoint = [&](const HitOp& swipe) {
        logic->hitInfo = {};
        Home().hitMgr.waitToHit = swipe;
        Home().hitMgr.TryHitWait();
        // Passes the hit on by hand. The loop then updates only the shuttle, so the opponent never
        // gets a chance to move.
        Shuttle().OnHit(logic->hitInfo);
        while (!Shuttle().lastHitInfo.IsEmpty()) Shuttle().UpdateFrame();
        return Shuttle().lastFinishState.isHomeFieldWin;
    };
    using enum ShotType;
    for (const double hp : {100, 0})
        for (const double z : {-7.5, -4.5, -2.3, -0.8})
            for (const ShotType shot : {Drop_Far, Drop_Near, Stand_Smash})
                for (const auto time : {SwipeTimeType::Short, SwipeTimeType::Long})
                    for (const double strength : {0.1, 1.0})
                        for (const int angle : {20, 90, 160}) {
                            // Each of the 288 combinations needs a new rally, because the shot
                            // before it has landed. It also makes the next hit a return and not a
                            // serve.
                            StartOpponentsShot();
                            Home().props.hp = Fix64(hp);
                            Home().SetPosition({2.5, z});
                            // A smash needs a higher shuttle than the other shots. At 1.5 m it
                            // would already become a bad shot.
                            Shuttle().curPosition = {2.5, shot == Stand_Smash ? 2.1 : 1.2, z};
                            EXPECT_TRUE(winsPoint({.angle = angle,
                                                   .velocityRate = Fix64(strength),
                                                   .shotType = shot,
                                                   .swipeTimeType = time}))
                                << fmt::format("stamina {}, z {}, shot {}, strength {}, angle {}",
                                               hp, z, static_cast<int>(shot), strength, angle);
                        }
    for (const int angle : {10, 50, -30}) {
        Shuttle().OnReady();
        Home().SetPosition(Shuttle().curPosition.ProjectXZ());
        // The direction in which angles turn towards the opposite service box. From x < 0, a
        // deviation of 10 gives 90 - 10 = 80 degrees, from the other side 100.
        const int across = Shuttle().curPosition.x < 0 ? -1 : 1;
        EXPECT_EQ(winsPoint({.angle = 90 + across * angle,
                             .velocityRate = Fix64::Half,
                             .shotType = Drop_Far,
                             .swipeTimeType = SwipeTimeType::Middle}),
                  angle > 0)
            << "serve " << angle;
    }
    // The guide is a local object, so it must not stay in use after the test.
    MatchGuide::Use(nullptr);
}

TEST_F(HitManagerTest, BackHandReachesLessFarAndReachEndsAtTheNet) {
    tuning->baseConfig.hitBaseParamConfig.backhandHitableDistance = Fix64::Half;
    Start();
    for (Actor* actor : {&Home(), &Away()}) {
        // Mirrors the coordinates for the away player, so that the checks below can be written
        // from the home player's view.
        const int side = actor->isHomeCourt ? 1 : -1;
        actor->SetPosition({0.0, side * -0.5});
        const auto reaches = [&](double x, double z) {
            return actor->hitMgr.IsHitTimingAvaildByType({side * x, 1.0, side * z},
                                                         ShotType::Drop_Far);
        };
        EXPECT_TRUE(reaches(1, -0.5));
        EXPECT_FALSE(reaches(-1, -0.5)) << "the back-hand side";
        EXPECT_TRUE(reaches(-0.4, -0.5));
        // This point is just 0.6 m in front of the player, closer than the one reached at 1 m, but
        // it lies beyond the net.
        EXPECT_FALSE(reaches(0, 0.1));
    }
}

TEST_F(HitManagerTest, PredictsTheFrameInWhichAWaitingShotIsHit) {
    Configs::SkillEffect jump;
    jump.EffectType = {static_cast<int>(SkillEffectType::FlySmash)};
    // The case without the skill has to come first, because the list of effects is filled but
    // never emptied.
    for (const bool canJump : {false, true})
        for (const ShotType shot :
             {ShotType::Drop_Far, ShotType::Drop_Near, ShotType::Stand_Smash}) {
            if (canJump) home.skillEffectList = {&jump};
            Start();
            StartOpponentsShot();
            while (!Home().swipeTiming.IsSmashRingLit()) Frame();
            EXPECT_EQ(Home().hitMgr.GetHitFrame(), 0) << "no shot is waiting";
            Home().hitMgr.waitToHit = {.shotType = shot, .swipeTimeType = SwipeTimeType::Middle};
            Frame();
            while (Home().moveCtrl.isMoving) Frame();
            const int frame = Home().hitMgr.GetHitFrame();
            EXPECT_GT(frame, logic->gameFrame + 5) << "the prediction must be available early";
            while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
            // The loop notices the hit after the frame is over, when the frame number has already
            // advanced by one.
            EXPECT_EQ(frame, logic->gameFrame - 1) << static_cast<int>(shot) << canJump;
        }
}

// The ring shows when a smash is possible. If it lit up earlier at the net, players could win by
// always running to the net and smashing soon afterwards.
TEST_F(HitManagerTest, SmashRingLightsUpShortlyBeforeTheHitEvenAtTheNet) {
    Start();
    Home().SetPosition({0, -2});
    Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 16.0, -6.0});
    while (!Home().swipeTiming.IsSmashRingLit()) Frame();
    Home().hitMgr.waitToHit = {.shotType = ShotType::Stand_Smash,
                               .swipeTimeType = SwipeTimeType::Middle};
    // No frame runs between the lighting of the ring and this check, so it measures the whole time
    // that the player has.
    EXPECT_EQ(Home().hitMgr.GetHitFrame(), logic->gameFrame + SwipeTiming::LongestRing);
}
