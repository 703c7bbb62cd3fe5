/*
 * Checks how the robot serves, chooses and aims its shots, and misses on purpose, and how the
 * player's actor returns to the middle. Tests write a plan into Behavior() and then call Start.
 * Some ask AIStatistics directly for a decision; others send a shuttle with Fly and run frames
 * until the robot has reacted. AIStatistics counts across calls, so the order of the calls matters
 * until Reset or a new Start. Chances are mostly set to 0 or 100 to make the outcome certain.
 */
#include "support/match_test.h"

using testing::ElementsAre;

class AITest : public MatchTest {
  protected:
    // The plan of the away actor, which is the robot. Tests change it before Start, so that the
    // new match begins with it.
    RobotBehaviorData& Behavior() { return away.robotBehaviors[0]; }
};

TEST_F(AITest, RobotServesAfterOneSecondButThePlayersActorWaits) {
    Start();
    // Ten seconds, far more than the robot needs for its serve. The player's actor must not serve
    // by itself.
    Frames(500);
    EXPECT_FALSE(Shuttle().hasBeenServed);

    logic->OnServed();
    // Gives the serve to the robot. Passing through SINGLE_FINISH to READY then begins a new
    // point, and with it the robot's wait.
    logic->gameData.isHomeCourtServe = false;
    logic->SetState(GameState::SINGLE_FINISH);
    logic->SetState(GameState::READY);
    // The wait of one second is 50 frames of 0.02 s, so nothing may happen in the first 49.
    Frames(49);
    EXPECT_FALSE(Shuttle().hasBeenServed);
    Frame();
    EXPECT_TRUE(Shuttle().hasBeenServed);
    EXPECT_EQ(logic->curState, GameState::SINGLE_NORMAL);
}

TEST_F(AITest, PlayersActorWalksBackToTheMiddleAfterEveryServe) {
    Start();
    const Fix64_3 middle = tuning->baseConfig.courtData.homeCourtCenter;
    // The second round shows that the walk does not depend on something that is set up only at the
    // start of the match.
    for (int serve = 1; serve <= 2; ++serve) {
        // Ensures that the actor has some way to go. Otherwise the check after the serve would
        // prove nothing.
        EXPECT_GT(Fix64_3::Distance(Home().props.position, middle), Fix64::Half);
        Home().hitMgr.DoAccurateHit(
            {.shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
        Frames(60);
        EXPECT_TRUE(Shuttle().lastHitFromHomeField);
        EXPECT_LE(Fix64_3::Distance(Home().props.position, middle), Fix64(0.1)) << serve;
        logic->SetState(GameState::SINGLE_FINISH);
        // The home actor has to serve again, whoever won the point.
        logic->gameData.isHomeCourtServe = true;
        logic->SetState(GameState::READY);
    }
}

TEST_F(AITest, RobotMissesAfterItsPlannedNumberOfReturns) {
    // While the score is even, the second number applies, and the third return is a miss. A robot
    // that is far behind uses the first number instead.
    Behavior().reciveCount = {6, 3};
    Behavior().missProp = 100;
    Behavior().handicapValOffset = 3;
    Start();
    AIStatistics& statistics = Away().aiStatistics;
    for (int returns = 1; returns < 3; ++returns) EXPECT_FALSE(statistics.CheckMissHit());
    EXPECT_TRUE(statistics.CheckMissHit());

    // The player leads by 4, which is more than the offset of 3. The count goes on from the third
    // return, so the fourth to sixth succeed and the seventh is a miss.
    logic->statisticsMgr.homeCourtScore = 4;  // a robot that is far behind plays to win
    for (int returns = 4; returns <= 6; ++returns) EXPECT_FALSE(statistics.CheckMissHit());
    EXPECT_TRUE(statistics.CheckMissHit()) << "the rally would never end";
    statistics.Reset();
    EXPECT_FALSE(statistics.CheckMissHit());
}

// If the robot stood under the shuttle and then missed it, players would call their point luck.
TEST_F(AITest, RobotThatMissesComesTooLate) {
    struct Flight {
        const char* name;
        ShotType type;
        Fix64_3 from, velocity;
    };
    const Flight flights[] = {{"clear", ShotType::Drop_Far, {0, 2, -3}, {0, 9, 7}},
                              {"flat clear", ShotType::Drop_Far, {2, 1, -3}, {-2, 5, 14}},
                              {"drop", ShotType::Drop_Near, {0, 1, -2}, {1, 8, 3}},
                              {"smash", ShotType::Stand_Smash, {0, 3, -3}, {1, -1, 20}}};
    // The robot plans to miss the very first shuttle.
    Behavior().reciveCount = {0, 0};
    for (const Flight& flight : flights) {
        for (int points = 0; points < 3; ++points) {  // each leads to another mistake
            for (const float stamina : {1.0f, 0.2f}) {
                SCOPED_TRACE(
                    fmt::format("{} after {} points, stamina {}", flight.name, points, stamina));
                // Covers both ways of choosing a shot, because with Priority the robot chooses
                // later than with Probability.
                Behavior().hitType = points == 1 ? HitType::Priority : HitType::Probability;
                Start().statisticsMgr.playerCurHitCount = 1;
                logic->statisticsMgr.awayCourtScore = points;
                // A tired robot must come too late as well, so each flight is repeated with a
                // fifth of the stamina.
                Away().props.hp = Away().props.hp * Fix64(stamina);
                Away().SetPosition(tuning->baseConfig.courtData.awayCourtCenter);
                Fly(Home(), flight.type, flight.from, flight.velocity);
                // A reference and not a copy, so that the loop below notices when the robot
                // lunges.
                const bool& hasLunged = Away().hitMgr.waitToHit.isHited;
                while (logic->curState == GameState::SINGLE_NORMAL && !hasLunged) Frame();
                // The loop also ends when the point is over, so this makes sure that the robot
                // tried to reach the shuttle at all.
                EXPECT_TRUE(hasLunged);
                const Fix64_3 distance = Away().props.position - Shuttle().curPosition;
                // Only the distance on the ground counts. A shuttle high above the robot would
                // otherwise seem far away.
                EXPECT_GT(Fix64_3::Distance(distance.ProjectXZ(), {}), Fix64(1.3f));
            }
        }
    }
}

// If the robot already stood where it expects the shuttle, it would seem to watch its miss.
TEST_F(AITest, RobotThatMissesRunsWhereverItStands) {
    Behavior().reciveCount = {0, 0};
    Fix64_3 start = tuning->baseConfig.courtData.awayCourtCenter;
    for (int rally = 1; rally <= 3; ++rally) {
        Start().statisticsMgr.playerCurHitCount = 1;
        // The first rally starts in the middle of the court, each later one where the robot ended
        // up before.
        Away().SetPosition(start);
        Fly(Home(), ShotType::Drop_Far, {0, 2, -3}, {0, 9, 7});
        Frames(60);
        EXPECT_TRUE(Away().moveCtrl.isMoving) << "if it arrived early, it would wait and watch";
        const Fix64_3 end = Away().props.position;
        EXPECT_GT(Fix64_3::Distance(start, end), 1) << rally;
        start = end;  // the place to which the robot has just run by mistake
    }
}

TEST_F(AITest, RobotThatChoosesItsShotLateCountsEachShuttleOnce) {
    Behavior().hitType = HitType::Priority;
    Behavior().hitCount = {9, 0, 0, 0, 0};
    Behavior().hitLevel = {1, 0, 0, 0, 0};
    // The first two shuttles are returned and the third is missed. If the robot counted a shuttle
    // again while it waits to choose its shot, the miss would come earlier.
    Behavior().reciveCount = {2, 3};
    Start();
    for (int hit = 1; hit <= 3; ++hit) {
        logic->statisticsMgr.playerCurHitCount = hit;
        Fly(Home(), ShotType::Drop_Far, {0, 2, -3}, {0, 9, 7});
        while (logic->curState == GameState::SINGLE_NORMAL && Shuttle().lastHitFromHomeField)
            Frame();
        // After a return, the last hit is the robot's. Only the third shuttle may still have the
        // player's hit as its last one.
        EXPECT_EQ(Shuttle().lastHitFromHomeField, hit == 3) << hit;
    }
}

TEST_F(AITest, RobotReturnsAShotBadlyAfterReceivingItTooOften) {
    // Each entry belongs to one type of shot. Drop_Far comes first: two are received without a
    // mistake, and the third is returned badly, because the chance is 100.
    Behavior().reciveMistake = {2};
    Behavior().mistakeProp = 100;
    Start();
    AIStatistics& statistics = Away().aiStatistics;
    EXPECT_FALSE(statistics.StatisticsAndRandomBadShot(ShotType::Drop_Far));
    EXPECT_FALSE(statistics.StatisticsAndRandomBadShot(ShotType::Drop_Far));
    EXPECT_TRUE(statistics.StatisticsAndRandomBadShot(ShotType::Drop_Far));
    for (int i = 0; i < 5; ++i)
        EXPECT_FALSE(statistics.StatisticsAndRandomBadShot(ShotType::Serve))
            << "no mistakes are planned for shots without an entry";
}

TEST_F(AITest, RobotChoosesShotsWithinTheirLimits) {
    using enum ShotType;
    // The entries of the three lists belong to the same types of shots, beginning with Drop_Far
    // and Drop_Near.
    Behavior().hitCount = {1, 2, 0, 0, 0};
    Behavior().hitRatio = {1, 0, 5, 5, 5};
    Behavior().hitLevel = {3, 1, 1, 0, 2};
    // The list is sorted by rising hitLevel and leaves out level 0. Types with the same level keep
    // their order.
    EXPECT_THAT(RobotBehaviorHelper::GetShotTypesByPriority(Behavior()),
                ElementsAre(Drop_Near, Fly_Smash, Stand_Smash, Drop_Far));
    Start();
    // Only Drop_Far has both a ratio and a count above 0, so the random choice is certain. Its
    // count of 1 is then used up.
    EXPECT_EQ(Away().aiStatistics.GenShotType(), Drop_Far);
    EXPECT_EQ(Away().aiStatistics.GenShotType(), Drop_Far) << "the default when no shot is left";

    Behavior().hitType = HitType::Priority;
    Start();
    // Puts the shuttle within reach, because with Priority the choice depends on where the shuttle
    // is.
    Shuttle().curPosition = Away().props.position + Fix64_3(0, 1, 0);
    AIStatistics& statistics = Away().aiStatistics;
    // The highest level is tried first: Drop_Far once, then Drop_Near twice, as hitCount allows.
    // The smashes have a count of 0, so nothing is left for the fourth call.
    EXPECT_EQ(statistics.GenShotType(), Drop_Far);
    EXPECT_EQ(statistics.GenShotType(), Drop_Near);
    EXPECT_EQ(statistics.GenShotType(), Drop_Near);
    EXPECT_EQ(statistics.GenShotType(), None);
    // Restores the counts, so that the next None can come only from the height of the shuttle.
    statistics.Reset();
    Shuttle().curPosition.y = 5;
    EXPECT_EQ(statistics.GenShotType(), None) << "out of reach";
}

TEST_F(AITest, HighestRandomNumberSelectsTheLongestSwipeTime) {
    constexpr std::int64_t BeforeTheHighestDraw = 1057481434;
    // Confirms that this seed really leads to the highest draw and that NextInRange can return its
    // upper limit. If the generator changes, this line fails first.
    EXPECT_EQ(Fix64Random(BeforeTheHighestDraw).NextInRange(1, 4), 4);
    Behavior().hitSpeed = 0;
    // The seed is set after Start and directly before the choice, since any draw in between would
    // lead to a different number.
    Start().random.SyncSeed(BeforeTheHighestDraw);
    EXPECT_EQ(Away().aiStatistics.GetAISwipeTimeType(), SwipeTimeType::Long);
}

TEST_F(AITest, RobotAimsBesideItsOpponentOrAtAFixedCell) {
    // With a single distance and a single ratio, the target is always 1 away from the opponent
    // along each axis. Only the direction along z remains open.
    Behavior().targetRangeDistance = {1};
    Behavior().targetRangeRatio = {1};
    Behavior().targetCoordinates = {{1, 2}};
    Start();
    Home().SetPosition({0, -3});
    AIStatistics& statistics = Away().aiStatistics;
    for (const bool isLeft : {true, false}) {
        const Fix64_3 target = statistics.GetAITargetPosition(isLeft);
        EXPECT_EQ(target.x, isLeft ? -1 : 1);
        EXPECT_EQ(Fix64::Abs(target.z + 3), 1);
    }
    // One step to the side from here would be 3.5, outside the court, whose side line is at 2.59.
    // The target has to be moved back inside.
    Home().SetPosition({Fix64(2.5), -3});
    const Fix64_3 middle = statistics.GetAITargetPosition(false);
    EXPECT_TRUE(tuning->baseConfig.courtData.venueBounds.Contains(middle));
    Home().SetPosition({0, Fix64(-0.5)});
    EXPECT_LT(statistics.GetAITargetPosition(true).z, -3)
        << "the shot must land behind an opponent at the net";

    Behavior().targetType = TargetPointType::Fixed;
    Start().statisticsMgr.playerCurHitCount = 1;
    const Fix64_3 cell = Away().aiStatistics.GetAITargetPosition(false);
    // The cell {1, 2} is row 1 and column 2, counted from the corner at (-2.59, -6.7). Cells are a
    // third of these lengths wide and deep, and the target is the middle of the cell: x = 2.5 *
    // 2.59 / 3 - 2.59, about -0.43, and z = 1.5 * 6.7 / 3 - 6.7 = -3.35.
    EXPECT_NEAR(static_cast<float>(cell.x), 2.5 * 2.59 / 3 - 2.59, 1e-5);
    EXPECT_NEAR(static_cast<float>(cell.z), 1.5 * 6.7 / 3 - 6.7, 1e-5);
}

TEST_F(AITest, RobotLeavesShuttlesThatWillLandOutside) {
    Behavior().hitCount = Behavior().hitRatio = {99, 0, 0, 0, 0};
    Start();
    // Flies sideways at 9, so it lands beyond the side line. The second shuttle differs mainly in
    // flying straight.
    Fly(Home(), ShotType::Drop_Far, {0, 2, -3}, {9, 5, 9});
    Frames(20);
    // An empty waitToHit means that the robot has not planned a hit.
    EXPECT_TRUE(Away().hitMgr.waitToHit.IsEmpty());
    Fly(Home(), ShotType::Drop_Far, {0, 2, -3}, {0, 5, 9});
    Frames(20);
    EXPECT_FALSE(Away().hitMgr.waitToHit.IsEmpty());
}

TEST_F(AITest, RobotChangesItsPlanWhenTheShuttleIsTooLow) {
    // Leaves Drop_Far available as the alternative. Its ratio of 0 keeps it from being the first
    // choice.
    Behavior().hitCount = {99, 0, 0, 0, 99};
    Behavior().hitRatio = {0, 0, 0, 0, 1};  // the robot always plans a smash first
    Start();
    // This shot stays too low for a smash.
    Fly(Home(), ShotType::Drop_Far, {0, Fix64(1.7), -1}, {0, 1, 6});
    Frames(3);
    EXPECT_EQ(Away().hitMgr.waitToHit.shotType, ShotType::Stand_Smash);
    while (Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
    EXPECT_EQ(Shuttle().lastHitInfo.hitActorID, Away().id);
    // The robot hit the shuttle after all, and not with the smash it had planned.
    EXPECT_EQ(Shuttle().lastHitInfo.shotType, ShotType::Drop_Far);
}
