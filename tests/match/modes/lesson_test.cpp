/*
 * Runs the lesson, tutorial and movement test logics on real actors and checks which rallies
 * count, who serves, and which events and tasks are notified. Begin() enters and starts a match.
 * Finish() then ends a rally at once by writing the shuttle's last hit and reporting the point, so
 * most tests need no flight. The last test looks up guide steps without a match.
 */
#include "match/modes/guide_config.h"
#include "match/modes/lesson_logic.h"

#include "config/tables/tutorial_level.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "support/match_test.h"

using testing::ElementsAre;
using testing::IsEmpty;

class LessonTest : public MatchTest {
  protected:
    LessonTest() {
        dispatcher->Register(EventsDef::ON_GUIDE_FAIL_FALL, this, &LessonTest::OnFail);
        dispatcher->Register(EventsDef::ON_GUIDE_PROGRESS_UPDATE, this, &LessonTest::OnProgress);
        dispatcher->Register(EventsDef::ON_ROUND_START, this, &LessonTest::OnRound);
    }
    void OnFail(Fix64_3, bool isOwnShot) { fails.push_back(isOwnShot); }
    void OnProgress(int) { ++progress; }
    void OnRound() { ++rounds; }

    template <class Logic>
    void Begin(Logic& lesson) {
        lesson.EnterGame(home, away, 5);
        lesson.StartGame();
    }
    // Who won and who hit last are independent: a player can lose a rally by their own shot. The
    // lesson takes the hitter and the type of shot from lastHitInfo, so both are written before
    // FinishSingle().
    static void Finish(RVGameLogic& lesson, bool isWon, bool isOwnShot, ShotType type) {
        HitInfo& hit = lesson.badmintonLogic.lastHitInfo;
        hit.hitActorID = lesson.actorMgr.GetActor(isOwnShot)->id;
        hit.shotType = type;
        lesson.FinishSingle(isWon, {}, 1);
    }

    std::vector<bool> fails;
    int progress = 0, rounds = 0;
};

// A rally counts if the player wins it with their own drop near the net. Of the first five, just
// the first does so, which gives "Drops 1/2". The two lost ones are reported as failures with the
// flag for whose shot it was, and the sixth rally completes the task.
TEST_F(LessonTest, LessonEndsAfterEnoughPointsWithTheTaughtShot) {
    Configs::TutorialLevel level;
    level.LevelTyp = Configs::Teaching::DropBall;
    level.LevelName = "Drops";
    level.Frequency = 2;
    RVTrainGameLogic lesson(
        level, dispatcher, [] {}, tuning);
    Begin(lesson);
    EXPECT_EQ(rounds, 1);
    EXPECT_FALSE(lesson.gameData.isHomeCourtServe);

    using enum ShotType;
    const auto finish = [&](bool isWon, bool isOwnShot, ShotType type) {
        Finish(lesson, isWon, isOwnShot, type);
        return lesson.curState;
    };
    EXPECT_EQ(finish(true, true, Drop_Near), GameState::SINGLE_FINISH);
    finish(true, true, Drop_Far);
    finish(true, false, Drop_Near);
    finish(false, true, Drop_Near);
    finish(false, false, Drop_Far);
    EXPECT_EQ(lesson.guideTask.GetTitle(), "Drops 1/2");
    EXPECT_EQ(progress, 1);
    EXPECT_THAT(fails, ElementsAre(true, false));
    // Progress is kept by the task, not by the score, which stays at 0:0 although points were won
    // and lost.
    EXPECT_EQ(lesson.statisticsMgr.homeCourtScore + lesson.statisticsMgr.awayCourtScore, 0);
    EXPECT_FALSE(lesson.gameData.isHomeCourtServe);
    EXPECT_EQ(finish(true, true, Drop_Near), GameState::ALL_FINISH);
    EXPECT_TRUE(lesson.statisticsMgr.isHomeWin);
}

// The coach aims at the player, so a player near a side line would get shuttles that land out.
TEST_F(LessonTest, PlayerWalksBackToTheMiddleBeforeTheNextShuttle) {
    const Configs::TutorialLevel level;
    RVTrainGameLogic lesson(
        level, dispatcher, [] {}, tuning);
    away.launcher.interval = 200;
    Begin(lesson);
    // The actor is fetched after Begin(), which hands the players to the lesson.
    Actor& player = *lesson.actorMgr.GetHomeFieldActor();
    player.SetPosition({2.5, 0.0, -6.0});
    for (int i = 0; i < 150; ++i) lesson.Tick();
    // The comparison is exact: the walk has to end on the centre itself, not merely near it.
    EXPECT_EQ(player.props.position, tuning->baseConfig.courtData.homeCourtCenter);
}

TEST_F(LessonTest, TutorialNotifiesTheTaskOfTheCurrentStep) {
    struct Task : GuideBaseTask {
        void OnBadmintonFall(const HitInfo&, const Fix64_3&) override { ++falls; }
        int falls = 0;
    };
    struct : MatchGuide {
        int CurGuideId() const override { return guide; }
        GuideBaseTask* CurGuideTask() const override { return task; }
        int guide = 1003;
        Task* task = nullptr;
    } guides;
    MatchGuide::Use(&guides);
    Task first;
    guides.task = &first;
    RVGuideGameLogic lesson(
        dispatcher, [] {}, tuning);
    Begin(lesson);
    EXPECT_TRUE(lesson.gameData.isHomeCourtServe) << "the player serves in the serve lesson";
    Finish(lesson, true, true, ShotType::Drop_Far);
    EXPECT_EQ(first.falls, 1);
    {
        Task second;
        guides.task = &second;
        // The lesson takes up the new task when a step starts. Changing what CurGuideTask()
        // returns is not enough to show that, so the event is sent as well.
        dispatcher->Dispatch(EventsDef::ON_GUIDE_STEP_START, 1003, 1);
        Finish(lesson, false, true, ShotType::Drop_Far);
        EXPECT_EQ(second.falls, 1);
    }
    // The second task no longer exists here. The rally must end without notifying it, and the
    // first task must not be notified again in its place, so its count stays at 1.
    Finish(lesson, false, true, ShotType::Drop_Far);
    EXPECT_EQ(first.falls, 1);
    EXPECT_TRUE(lesson.gameData.isHomeCourtServe);

    // Assigning in place keeps the registered address valid and clears the task, so the next
    // lesson starts without one. Guide 1001 differs from 1003 in who serves.
    guides = {};
    guides.guide = 1001;
    RVGuideGameLogic other(
        dispatcher, [] {}, tuning);
    Begin(other);
    EXPECT_FALSE(other.gameData.isHomeCourtServe);
    // `guides` is a local object, so it is unregistered before it goes out of scope.
    MatchGuide::Use(nullptr);
}

TEST_F(LessonTest, MovementTestIgnoresSwipes) {
    RVTestMoveGameLogic test(
        dispatcher, [] {}, tuning);
    Begin(test);
    HitOp op;
    op.shotType = ShotType::Drop_Far;
    test.DoAccurateHit(op, true);
    // This is a copy, not a reference. Otherwise the last check would compare the position with
    // itself.
    const Fix64_3 start = test.actorMgr.GetHomeFieldActor()->props.position;
    test.AddMoveOp({Fix64(1), Fix64(-2)});
    for (int i = 0; i < 100; ++i) test.Tick();
    // Had the swipe been accepted, the match would have left READY. The movement is still carried
    // out.
    EXPECT_EQ(test.curState, GameState::READY);
    EXPECT_NE(test.actorMgr.GetHomeFieldActor()->props.position, start);
}

TEST(GuideConfigTest, FindsTheStepsOfAGuide) {
    const auto steps = RVGuideConfig::GetGuideSteps(1001);
    ASSERT_EQ(steps.size(), 1u);
    // The step is compared by address, so both lookups must return the same entry of the table.
    EXPECT_EQ(steps[0], RVGuideConfig::GetGuideStepConfig(90));
    EXPECT_EQ(RVGuideConfig::GetGuideCfg(1001).guideType, GuideType::GuideGame);
    // An id without steps yields an empty list and a config of type None, whereas a missing step
    // yields a null pointer that callers have to check.
    EXPECT_THAT(RVGuideConfig::GetGuideSteps(1002), IsEmpty());
    EXPECT_EQ(RVGuideConfig::GetGuideCfg(1002).guideType, GuideType::None);
    EXPECT_EQ(RVGuideConfig::GetGuideStepConfig(16), nullptr);
}
