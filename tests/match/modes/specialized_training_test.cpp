/*
 * Drives a drill in which a ball launcher serves and the player has to hit a target cell with the
 * taught shot until the time is up. Begin() builds a drill from the table row in the fixture, and
 * Win() ends a rally at a point given relative to the current target, then ticks so that the next
 * serve and target are ready. The tests cover scoring, the choice of targets, the reason named for
 * missed shuttles, and timing.
 */
#include "match/modes/specialized_training_logic.h"

#include <set>

#include "config/tables/specialized_training_conf.h"
#include "support/match_test.h"

using testing::ElementsAre;
using Cell = RVSpecializedTrainingLogic::Cell;

class SpecializedTrainingTest : public MatchTest {
  protected:
    RVSpecializedTrainingLogic& Begin(int id, Configs::Train type, int columns, int rows) {
        conf.Id = id;
        conf.TrainType = type;
        conf.Horizontal = columns;
        conf.Vertical = rows;
        conf.LimitedTime = 10;
        // Replaces the drill of an earlier call, so a test can begin several in turn.
        drill.emplace(
            conf, dispatcher, [this] { ++finished; }, tuning);
        drill->gameType = GameType::SpecializeTraining;
        drill->EnterGame(home, away, 999);
        drill->StartGame();
        return *drill;
    }
    // Lets the player win a rally with this type of shot. `across` and `along` say where the
    // shuttle lands in the target area: 0 is the middle, 1 the border.
    void Win(ShotType type, float across, float along = 0) {
        HitInfo& hit = drill->badmintonLogic.lastHitInfo;
        hit.hitActorID = drill->actorMgr.GetHomeFieldActor()->id;
        hit.shotType = type;
        drill->badmintonLogic.lastFinishState.isHomeFieldHit = true;
        // The target is read before the rally ends, because the next serve brings a new one.
        const auto [size, position] = drill->TargetArea();
        drill->FinishSingle(true,
                            Fix64_3(engine::Vector3{position.x + across * size.x / 2, 0,
                                                    position.z + along * size.z / 2}),
                            1);
        drill->Tick();  // starts the next serve
    }

    // The drill keeps reading this row while it runs: tests change it after Begin() and see the
    // effect. It is declared before the drill so that it outlives it.
    Configs::SpecializedTrainingConf conf;
    std::optional<RVSpecializedTrainingLogic> drill;
};

TEST_F(SpecializedTrainingTest, OnlyTheTaughtShotIntoTheTargetScores) {
    using enum ShotType;
    Begin(1002, Configs::Train::SmashTrain, 2, 2);
    Win(Drop_Near, 0);
    EXPECT_EQ(drill->hitNum, 0);
    Win(Stand_Smash, 0);
    // Another kind of smash counts too, and this one lands just inside a corner of the target.
    Win(Fly_Smash_BackHand, -0.99f, 0.99f);
    EXPECT_EQ(drill->hitNum, 2);
    Win(Stand_Smash, 1.01f);
    Win(Stand_Smash, 0, -1.01f);
    drill->FinishSingle(false, {}, 1);
    EXPECT_EQ(drill->hitNum, 2);
    EXPECT_FALSE(drill->gameData.isHomeCourtServe) << "the launcher always serves";

    Begin(2001, Configs::Train::PrecisionTrain, 2, 2);
    // In a precision drill the type of shot does not matter in the same way: the drop that failed
    // above scores here.
    Win(Drop_Near, 0);
    EXPECT_EQ(drill->hitNum, 1);
}

// The reasons add up over the drill: first one missed smash, then two shuttles aside, which
// outnumber it. Three long ones follow and would be the majority, but they do not replace the
// answer.
TEST_F(SpecializedTrainingTest, NamesTheMainReasonWhyShuttlesHaveNotScored) {
    using enum ShotType;
    Begin(1002, Configs::Train::SmashTrain, 2, 2);
    EXPECT_EQ(drill->MissedMostBy(), LostBy::Nothing);
    Win(Stand_Smash, 0);
    EXPECT_EQ(drill->MissedMostBy(), LostBy::Nothing) << "it has scored";
    Win(Drop_Far, 0);
    EXPECT_EQ(drill->MissedMostBy(), LostBy::MissedSmash);
    for (int i = 0; i < 2; ++i) {
        // Records that the swipe itself was good. The miss that follows is then put down to its
        // direction.
        drill->statisticsMgr.OnWrongSwipe(LostBy::Chance);  // a good hit
        Win(Stand_Smash, 1.01f);
    }
    EXPECT_EQ(drill->MissedMostBy(), LostBy::Aside);
    for (int i = 0; i < 3; ++i) {
        drill->badmintonLogic.lastFinishState.lostBy = LostBy::Long;
        drill->FinishSingle(false, {}, 3);
    }
    EXPECT_EQ(drill->MissedMostBy(), LostBy::Aside) << "shorter swipes would miss other targets";
}

// The sign for the wrong direction replaces the one for the early swipe.
TEST_F(SpecializedTrainingTest, ClearThatFliesOutShouldHaveBeenASmash) {
    Begin(1002, Configs::Train::SmashTrain, 2, 2);
    // An early swipe has already been noted, but the last hit is a clear in a smash drill, and
    // that takes precedence.
    drill->statisticsMgr.OnWrongSwipe(LostBy::Early);
    drill->badmintonLogic.lastHitInfo = {.shotType = ShotType::Drop_Far,
                                         .shotQualityLevel = RVBattleConst::BAD_QUALITY};
    EXPECT_EQ(drill->statisticsMgr.ReasonOf({.isHomeFieldHit = true}), LostBy::MissedSmash);
}

TEST_F(SpecializedTrainingTest, SwipesRightAfterTheLandingWereTooLate) {
    // The reason can still change after the point. A swipe 10 frames after the landing turns a
    // missing swipe into a late one, while after 40 frames it belongs to the next shuttle.
    for (const auto& [frames, reason] : {std::pair(10, LostBy::Late), {40, LostBy::NoSwipe}}) {
        Begin(1002, Configs::Train::SmashTrain, 2, 2);
        drill->Tick();
        drill->badmintonLogic.lastFinishState.lostBy = LostBy::NoSwipe;
        drill->FinishSingle(false, {}, 1);
        EXPECT_EQ(drill->MissedMostBy(), LostBy::NoSwipe);
        for (int i = 0; i < frames; ++i) drill->Tick();
        drill->DoAccurateHit({.shotType = ShotType::Stand_Smash}, true);
        EXPECT_EQ(drill->MissedMostBy(), reason);
    }
}

TEST_F(SpecializedTrainingTest, TargetIsACellOfTheOtherHalf) {
    // The target area is one of 2 x 2 cells in the opponent's half, which has 5.18 x 6.7 metres.
    Begin(1002, Configs::Train::SmashTrain, 2, 2);
    // Column 1 is on the side of positive x, and row 0 is next to the net. The cell measures 2.59
    // x 3.35 metres, so its middle lies at half of that, 1.295 and 1.675. The target itself is
    // smaller, 2 x 3.
    drill->target = {1, 0};
    const auto [size, position] = drill->TargetArea();
    EXPECT_FLOAT_EQ(size.x, 2);
    EXPECT_FLOAT_EQ(size.z, 3);
    EXPECT_NEAR(position.x, 1.295, 1e-3);
    EXPECT_NEAR(position.z, 1.675, 1e-3);
    // Zero columns and rows must not lead to a division by zero.
    conf.Horizontal = conf.Vertical = 0;
    drill->target = {};
    EXPECT_FLOAT_EQ(drill->TargetArea().size.x, 5) << "without a grid, the half court is one cell";
}

TEST_F(SpecializedTrainingTest, FirstDrillHasItsTargetsInAFixedOrder) {
    Begin(1001, Configs::Train::SmashTrain, 2, 2);
    std::vector<std::pair<int, int>> targets;
    for (int i = 0; i < 5; ++i) {
        targets.push_back({drill->target.x, drill->target.z});
        // A clear does not score in this drill, yet the target moves on: the order follows the
        // shuttles, not the hits. The fifth target is the first one again.
        Win(ShotType::Drop_Far, 0);
    }
    EXPECT_THAT(targets, ElementsAre(std::pair(0, 1), std::pair(1, 1), std::pair(0, 0),
                                     std::pair(1, 0), std::pair(0, 1)));
}

TEST_F(SpecializedTrainingTest, OtherDrillsChooseTheirTargetsAtRandom) {
    const struct {
        Configs::Train type;
        int columns, rows, distance;
    } cases[] = {
        {Configs::Train::SmashTrain, 3, 2, 0},
        {Configs::Train::PrecisionTrain, 5, 5, 2},
        {Configs::Train::PrecisionTrain, 3, 2, 0}};  // too few cells to keep a distance of 2
    for (const auto& [type, columns, rows, distance] : cases) {
        Begin(1002, type, columns, rows);
        std::set<std::pair<int, int>> seen;
        for (int i = 0; i < 3000; ++i) {
            const Cell last = drill->target;
            // Draws a new target directly, without playing a rally.
            drill->OnReady();
            const auto [x, z] = drill->target;
            seen.insert({x, z});
            EXPECT_FALSE(drill->target == last);
            // Both axes have to differ by the distance. From (0, 0) a 5 x 5 grid allows (2, 3) but
            // not (0, 4).
            EXPECT_GE(std::min(std::abs(x - last.x), std::abs(z - last.z)), distance);
        }
        // The rules for the distance must not make a cell unreachable.
        EXPECT_EQ(std::ssize(seen), columns * rows);
    }
    // With a single cell there is no other target to choose, so the choice has to accept the same
    // one again.
    Begin(1002, Configs::Train::SmashTrain, 1, 1);
    EXPECT_EQ(drill->target, Cell());
}

// The ball launcher aims at the player, so its shuttles would land further and further outside if
// the player stayed where the last one has landed.
TEST_F(SpecializedTrainingTest, PlayerWhoMissesShuttlesWalksBackToTheMiddle) {
    away.launcher.interval = 30;
    // Shuttles land up to 1.5 metres from the player, so without the walk back the misses would
    // add up.
    away.robotBehaviors[0].targetRangeDistance = {1.5};
    away.robotBehaviors[0].targetRangeRatio = {1};
    Begin(1002, Configs::Train::SmashTrain, 2, 2);
    // Begin() sets 10 seconds, which is too short for 40 shuttles, so the limit is raised
    // afterwards.
    conf.LimitedTime = 1000;
    // A reference, so the lambda below measures the current position at each call.
    const Fix64_3& player = drill->actorMgr.GetHomeFieldActor()->props.position;
    const auto fromMiddle = [&] {
        return Fix64_3::Distance(player, tuning->baseConfig.courtData.homeCourtCenter);
    };
    Fix64 farthest;
    for (int shuttles = 0; shuttles < 40;) {
        const bool wasFlying = drill->badmintonLogic.hasBeenServed;
        drill->Tick();
        // A hit that the tick leaves in `hitInfo` is passed back to the drill before the check for
        // a new serve.
        if (!drill->hitInfo.IsEmpty()) drill->SyncGameInfo(drill->GenGameInfo());
        // Goes on just in the frame in which a shuttle is launched, because that is when the
        // player's position decides where it is aimed.
        if (wasFlying || !drill->badmintonLogic.hasBeenServed) continue;
        farthest = Fix64::Max(farthest, fromMiddle());
        ++shuttles;
    }
    EXPECT_LT(farthest, 1);
}

TEST_F(SpecializedTrainingTest, DrillEndsAfterTheRallyInWhichTheTimeRunsOut) {
    Begin(1002, Configs::Train::SmashTrain, 1, 1);
    EXPECT_TRUE(drill->IsWaiting());
    drill->gameFrame = RVSpecializedTrainingLogic::LeadInFrames - 1;
    EXPECT_EQ(drill->LeftTime(), 10);
    EXPECT_TRUE(drill->IsWaiting());
    // This is 125 frames, or 2.5 seconds, after the lead-in, during which the clock stands still.
    // Of the 10 seconds, 7.5 are left.
    drill->gameFrame += 1 + 125;
    EXPECT_EQ(drill->LeftTime(), 7.5);
    EXPECT_FALSE(drill->IsWaiting());

    // One frame before the end of the lead-in and the 10 seconds. The first rally ends just in
    // time, so another serve follows although its tick brings the clock to 0. The drill ends with
    // the second rally.
    drill->gameFrame = 100 + 500 - 1;
    Win(ShotType::Stand_Smash, 0);
    EXPECT_EQ(drill->curState, GameState::READY);
    EXPECT_EQ(drill->LeftTime(), 0);
    Win(ShotType::Stand_Smash, 0);
    EXPECT_EQ(drill->curState, GameState::ALL_FINISH);
    EXPECT_EQ(drill->hitNum, 2) << "a hit in the last rally counts";
    // The end is announced some time after ALL_FINISH, and further ticks must not announce it
    // again.
    for (int i = 0; i < 120; ++i) drill->Tick();
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(drill->statisticsMgr.isHomeWin);
}
