/*
 * Checks how the shuttle flies, how the net stops it and how its landing ends a rally. The fixture
 * starts a match in its constructor, so each test begins with running logic. The tests launch a
 * shot with Fly, advance the match with Frame and then read the shuttle's position, velocity and
 * finish state. A frame lasts about 0.02 s, which gives the expected distances. The home half of
 * the court has negative z.
 */
#include "core/events/match_events.h"
#include "support/match_test.h"

using testing::ElementsAre;

class BadmintonLogicTest : public MatchTest {
  protected:
    BadmintonLogicTest() {
        dispatcher->Register(EventsDef::ON_HOME_HIT_ON_NET, this, &BadmintonLogicTest::OnNet);
        Start();
    }
    // The event also comes for shuttles that pass above the net, so this counts crossings and not
    // faults.
    void OnNet() { ++crossings; }

    int crossings = 0;
};

TEST_F(BadmintonLogicTest, LandingPositionDecidesTheRally) {
    const struct {
        bool isHomeHit;
        ShotType type;
        // The two numbers are x and z. The loop below adds the height.
        Fix64_3 place;
        bool isHomeWin;
        // The net reasons are named from the home player's view: a home shot that stays on its own
        // side is SelfNet, the same mistake by the opponent is OpponentNet.
        EndReasonType reason;
    } cases[] = {
        {true, ShotType::Drop_Far, {0.0, 3.0}, true, EndReasonType::NormalScore},
        {true, ShotType::Drop_Far, {0.0, 6.8}, false, EndReasonType::OutOfBounds},
        {true, ShotType::Drop_Far, {2.7, 3.0}, false, EndReasonType::OutOfBounds},
        {true, ShotType::Drop_Far, {0.0, -1.0}, false, EndReasonType::SelfNet},
        {true, ShotType::Drop_Far, {0.0, 0.0}, false, EndReasonType::SelfNet},
        {false, ShotType::Drop_Far, {0.0, -3.0}, false, EndReasonType::NormalScore},
        {false, ShotType::Drop_Far, {0.0, -6.8}, true, EndReasonType::OutOfBounds},
        {false, ShotType::Drop_Far, {0.0, 1.0}, true, EndReasonType::OpponentNet},
        // With an even score, the serving player stands on the right. The serve has to land in the
        // service box diagonally opposite.
        {true, ShotType::Serve, {-1.0, 3.0}, true, EndReasonType::NormalScore},
        {true, ShotType::Serve, {1.0, 3.0}, false, EndReasonType::NormalScore},
        {true, ShotType::Serve, {-1.0, 1.0}, false, EndReasonType::NormalScore},
        {false, ShotType::Serve, {1.0, -3.0}, false, EndReasonType::NormalScore},
        {false, ShotType::Serve, {-1.0, -3.0}, true, EndReasonType::NormalScore},
    };
    for (const auto& [isHomeHit, type, place, isHomeWin, reason] : cases) {
        // Entering the game again sets the score back to 0:0. The expected score of 1 and the
        // serve cases, which assume an even score, depend on this.
        logic->EnterGame(home, away, 5);
        logic->SetState(GameState::READY);
        // At 1 m/s, the shuttle sinks 2 cm per frame, so from a height of 1 cm it lands within the
        // single frame below.
        const Fix64_3 above(place.x, Fix64(0.01), place.z);
        Fly(isHomeHit ? Home() : Away(), type, above, {0, -1, 0});
        Frame();
        const FinishState& state = Shuttle().lastFinishState;
        SCOPED_TRACE(fmt::format("{} {} {}", isHomeHit, static_cast<int>(type), place.ToString()));
        EXPECT_EQ(logic->curState, GameState::SINGLE_FINISH);
        EXPECT_EQ(state.isHomeFieldWin, isHomeWin);
        EXPECT_EQ(logic->statisticsMgr.GetCurScore(isHomeWin), 1);
        EXPECT_EQ(state.endReason, reason);
        EXPECT_TRUE(Shuttle().lastHitInfo.IsEmpty());
    }
}

TEST_F(BadmintonLogicTest, HitAtGroundLevelEndsTheRally) {
    // The velocity points upwards, but a shuttle at height 0 still counts as landed.
    Fly(Home(), ShotType::Drop_Far, {0.0, 0.0, -3.0}, {0, 5, 5});
    Frame();
    EXPECT_EQ(logic->curState, GameState::SINGLE_FINISH);
}

TEST_F(BadmintonLogicTest, NetStopsShuttlesThatTouchIt) {
    const Fix64_3 velocity(1.0, 1.0, 10.0);
    const struct {
        double height;
        bool isStopped;
        int side;  // 1: the shuttle is still rising after the net, -1: it is falling
    } cases[] = {{2.5, false, 1}, {1.5, true, 1}, {0.7, true, -1}};
    for (const auto& [height, isStopped, side] : cases) {
        crossings = 0;
        // At 10 m/s, a frame covers 0.2 m, so one frame takes the shuttle from z = -0.1 across the
        // net unless it is stopped.
        Fly(Home(), ShotType::Drop_Far, {0.0, height, -0.1}, velocity);
        Frame();
        EXPECT_EQ(crossings, 1);
        EXPECT_EQ(Shuttle().curPosition.z < 0, isStopped);
        // The net throws a stopped shuttle back, so its forward velocity changes sign.
        EXPECT_EQ(Shuttle().curVelocity.z < 0, isStopped);
        EXPECT_EQ(Fix64::Sign(Shuttle().curVelocity.y), side);
    }
}

TEST_F(BadmintonLogicTest, BulletTimeSlowsTheFlightOncePerShot) {
    Fly(Away(), ShotType::Drop_Far, {0.0, 3.0, 3.0}, {0, 0, -10});
    // Half speed for 2 frames: the first step is 10 * 0.02 * 0.5 = 0.1 m, the second is already
    // back at 0.2 m.
    Shuttle().DoBulletTime(Home().id, 2, Fix64::Half);
    Shuttle().CancelBulletTime(Away().id);  // has no effect, because it is not this actor's
    const auto step = [this] {
        const Fix64 before = Shuttle().curPosition.z;
        Frame();
        return static_cast<float>(before - Shuttle().curPosition.z);
    };
    EXPECT_NEAR(step(), 0.1, 0.01);
    EXPECT_NEAR(step(), 0.2, 0.02) << "bullet time ends with the second frame";
    EXPECT_FALSE(Shuttle().IsBulletTimeUseful(Home().id)) << "only once per shot";

    Shuttle().DoBulletTime(Away().id, 0, 1);
    EXPECT_FALSE(Shuttle().IsInBulletTime());
    EXPECT_FALSE(Shuttle().IsBulletTimeUseful(Away().id));
    EXPECT_THAT(loggedProblems, testing::SizeIs(1));
}

// After a shot into the net, there is nothing to swipe at, so players need no time to react.
TEST_F(BadmintonLogicTest, BulletTimeStartsOnlyForShuttlesThatPassTheNet) {
    // A reference, because the constructor has already started the match and the change must reach
    // the actor in play.
    RobotBehaviorData& behavior = Away().actorInfo.robotBehaviors.front();
    behavior.bullettimeRate = behavior.totalFrameTimes = 1;
    for (const double height : {1.2, 2.2}) {
        Home().props.position = {0.0, 0.0, -0.5};
        Fly(Away(), ShotType::Drop_Far, {0.0, height, 0.8}, {0, 1, -3});
        bool hasSlowedDown = false;
        while (logic->IsPlaying()) {
            Frame();
            // Bullet time can be over before the rally ends, so the loop remembers whether it was
            // ever active.
            hasSlowedDown |= Shuttle().IsInBulletTime();
        }
        EXPECT_EQ(hasSlowedDown, height > 2) << height;
    }
}

// Players see no arrow at a shuttle that the net will stop.
TEST_F(BadmintonLogicTest, PredictsWhetherTheNetStopsAShot) {
    // Collects the kinds of flights that occurred. The check at the end fails if the grid of shots
    // no longer covers all three.
    std::set<std::string_view> results;
    for (const int forward : {1, -1})
        for (const int rise : {1, -4})
            for (int height = 50; height <= 300; height += 5) {
                Fly(forward > 0 ? Home() : Away(), ShotType::Drop_Far,
                    {0.0, height / 100.0, -2.0 * forward}, {0, rise, 6 * forward});
                Frame();
                // Copied after the first frame and before the flight continues, because the flag
                // can change once the shuttle passes the net.
                const bool isStopExpected = Shuttle().isNetInTheWay;
                // Multiplying by the direction makes the check work for both sides: an away shot
                // at z = 2 gives 2 * -1 = -2, which is before the net.
                const auto isBeforeNet = [&] { return Shuttle().curPosition.z * forward < 0; };
                const auto isStopped = [&] { return Shuttle().curVelocity.z * forward < 0; };
                while (isBeforeNet() && !isStopped() && !Shuttle().lastHitInfo.IsEmpty()) Frame();
                EXPECT_EQ(isStopExpected, isStopped()) << forward << ' ' << rise << ' ' << height;
                results.insert(isStopped() ? "stopped" : isBeforeNet() ? "too short" : "passed");
            }
    EXPECT_THAT(results, testing::SizeIs(3));
}

// In bullet time, the shuttle is at other places in each frame, so it can pass the edge of the net
// although the prediction says that the net stops it. The player must still see when to swipe.
TEST_F(BadmintonLogicTest, APassedNetIsNotInTheWayAnyMore) {
    int wrongPredictions = 0;
    for (int height = 200; height <= 300; height += 5) {
        Fly(Away(), ShotType::Drop_Far, {0.0, height / 100.0, 0.5}, {0, -8, -5});
        // At 0.3 of its speed, the shuttle moves about 0.03 m towards the net per frame instead of
        // 0.1 m.
        Shuttle().DoBulletTime(Home().id, 20, Fix64(0.3));
        Frame();
        const bool isStopExpected = Shuttle().isNetInTheWay;
        while (Shuttle().curPosition.z > 0 && Shuttle().curVelocity.z < 0) Frame();
        const bool isStopped = Shuttle().curPosition.z > 0;
        EXPECT_EQ(Shuttle().isNetInTheWay, isStopped) << height;
        wrongPredictions += isStopExpected != isStopped;
    }
    // Without at least one wrong prediction, the loop would not show that the flag gets corrected.
    EXPECT_GT(wrongPredictions, 0);
}

TEST_F(BadmintonLogicTest, ServePositionDependsOnTheScore) {
    // An odd score puts the server on the left, which is negative x for the home player.
    logic->statisticsMgr.homeCourtScore = 3;
    Shuttle().OnReady();
    EXPECT_LT(Shuttle().curPosition.x, 0);
    EXPECT_LT(Shuttle().curPosition.z, 0);
    // The away player's own score is still 0, so this serve comes from the right. Seen from the
    // other side of the net, that is negative x too.
    logic->gameData.isHomeCourtServe = false;
    Shuttle().OnReady();
    EXPECT_LT(Shuttle().curPosition.x, 0) << "the right side from the away player's view";
    EXPECT_GT(Shuttle().curPosition.z, 0);
}
