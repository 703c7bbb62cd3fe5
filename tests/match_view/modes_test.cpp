/*
 * Plays drills, lessons and a tutorial and checks what reaches the HUD, the lesson board and the
 * scene. Each test starts a match, lets simulated time pass with Run() and compares what recording
 * fakes have stored. The fakes are registered through static Use() calls, so a test that installs
 * its own HUD hands the fixture's one back before the local object dies, while the fakes for the
 * board and the guide unregister in their destructors. Some situations are forced by dispatching
 * an event or applying a command at a chosen moment.
 */
#include <set>

#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/modes/lesson_logic.h"
#include "match/modes/specialized_training_logic.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

using engine::SceneObject, engine::Vector3;

namespace {

// Keeps the whole history of slide types, so back() is the latest one, but only the current tip:
// an empty tip means that none is open.
struct DrillHud : FakeHud {
    void ChangeSlideType(SlideType type, bool) override { slides.push_back(type); }
    // Adds 1 for a forced fade and 0 for an unforced one, so unforced fades leave the count
    // unchanged.
    void FadeOutServeTips(bool isForced) override { fades += isForced; }
    void ShowGuideTips(const std::string& text) override { tip = text; }
    void CloseGuideTips() override { tip.clear(); }

    std::vector<SlideType> slides;
    int fades = 0;
    std::string tip;
};

TEST_F(WatchedMatchTest, DrillShowsItsLauncherAndItsTarget) {
    DrillHud drillHud;
    MatchHud::Use(&drillHud);
    match.mode = MatchMode::Training;
    ASSERT_EQ(match.Start(1001), "");
    Run(0.5);
    // Held as a Ref because the test outlives the object: the reference turns false once the
    // launcher is destroyed, which is checked after LeaveCourt().
    const engine::Ref<SceneObject> launcher = SceneObject::FindActive("Launcher(Clone)");
    ASSERT_TRUE(launcher);
    EXPECT_FALSE(match.View()->actorViewMgr.GetAwayView()->Trans()->ActiveInHierarchy());
    EXPECT_EQ(drillHud.slides.back(), SlideType::SmashR);
    EXPECT_EQ(drillHud.tip, "箭头亮了就顺着它划，球会飞进亮区。");

    // The cast to a reference throws if the mode has created another kind of logic. The sum of
    // both scores counts the finished shots: 2:0 and 1:1 both mean that the third shot is next.
    const auto& drill =
        dynamic_cast<RVSpecializedTrainingLogic&>(*BattleManager::GetInstance().Logic());
    while (drill.statisticsMgr.homeCourtScore + drill.statisticsMgr.awayCourtScore < 2) Run(0.1);
    // The score changes before the next target is shown, so the view gets a little more time.
    Run(0.1);
    const engine::Ref<SceneObject> target = SceneObject::FindActive("serveAssist(Clone)");
    ASSERT_TRUE(target);
    EXPECT_EQ(target->Transform().Position(), drill.TargetArea().position)
        << "the target of the third shot";
    EXPECT_EQ(drillHud.slides.back(), SlideType::SmashHalfR);

    while (drill.curState != GameState::ALL_FINISH) Run(0.1);
    EXPECT_EQ(drillHud.tip, "") << "the drill is over";
    while (!match.IsOver()) Run(1);
    Run(0.1);
    EXPECT_GT(drillHud.fades, 0);
    EXPECT_THAT(drillHud.scores, testing::IsEmpty());
    EXPECT_EQ(drillHud.tip, "");
    // The end of the drill alone must not remove the launcher. Only leaving the court does.
    EXPECT_TRUE(launcher);
    BattleManager::GetInstance().LeaveCourt();
    Run(0.1);
    EXPECT_FALSE(launcher);
    EXPECT_EQ(match.View(), nullptr);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());

    // In a drill, a machine that launches shuttles replaces the opponent. In the next match, the
    // opponent must be visible again.
    match.mode = MatchMode::President;
    ASSERT_EQ(match.Start(1), "");
    Run(0.5);
    EXPECT_TRUE(match.View()->actorViewMgr.GetAwayView()->Trans()->ActiveInHierarchy());
    MatchHud::Use(&hud);
}

// This drill feeds clears and drops, which start at different heights.
TEST_F(WatchedMatchTest, ShuttlesOfADrillStartAtTheMouthsOfTheLauncher) {
    match.mode = MatchMode::Training;
    ASSERT_EQ(match.Start(2002), "");
    Run(0.5);
    const RVBadmintonView& shuttle = match.View()->badmintonView;
    // Equal heights collapse into one entry, so a size of 2 proves that two different mouths were
    // used.
    std::set<float> heights;
    for (int frame = 0; frame < 60 * 60 && heights.size() < 2; ++frame) {
        // Read before the step, so that only the frame in which the shuttle takes off passes the
        // check below.
        const bool wasInAir = shuttle.IsInAir();
        Run(1 / 60.0);
        if (wasInAir || !shuttle.IsInAir()) continue;
        const Vector3 start(
            BattleManager::GetInstance().Logic()->badmintonLogic.lastHitInfo.hitPoint);
        // The shuttle may already have moved in its first frame. At 15 m/s, for example, it covers
        // 0.25 m in 1/60 s.
        EXPECT_LT(Length(shuttle.GetPosition() - start), 0.3f);
        // Starts far above the limit, so the test also fails if the launcher has no child called
        // "mouth".
        float nearest = 9;
        for (const auto& part : SceneObject::FindActive("Launcher(Clone)")->Children())
            if (part->Name() == "mouth")
                nearest = std::min(nearest, Length(part->Transform().Position() - start));
        EXPECT_LT(nearest, 0.2f) << "the shuttle starts at a height of " << start.y;
        heights.insert(start.y);
    }
    EXPECT_EQ(heights.size(), 2u);
}

// Must exist before the match starts, or it misses the call that announces the lesson.
struct FakeLessonBoard : LessonBoard {
    FakeLessonBoard() { LessonBoard::Use(this); }
    ~FakeLessonBoard() override { LessonBoard::Use(nullptr); }
    void ShowLesson(int count, const std::string& title) override {
        expectedCount = count;
        shownTitle = title;
    }
    void ShowProgress(int count, const std::string& title) override {
        done = count;
        shownTitle = title;
    }
    void ShowHint(const std::string& text) override { hint = text; }
    // Counts the calls instead of setting a flag, so a lesson that ends twice is noticed.
    void EndLesson() override { ++ended; }

    int expectedCount = 0, done = 0, ended = 0;
    std::string shownTitle, hint;
};

// A lesson can't start if a character can't be loaded. The player then returns to the lobby.
TEST_F(WatchedMatchTest, LessonThatCannotStartHidesItsProgress) {
    FakeLessonBoard board;
    match.mode = MatchMode::Tower;
    ASSERT_EQ(match.Start(2), "");
    BattleManager::GetInstance().ReleaseMatches();
    EXPECT_EQ(board.ended, 1);
}

TEST_F(WatchedMatchTest, LessonShowsProgressAndExplainsMistakes) {
    FakeLessonBoard board;
    DrillHud lessonHud;
    MatchHud::Use(&lessonHud);
    match.mode = MatchMode::Tower;
    ASSERT_EQ(match.Start(2), "");
    const auto& lesson = dynamic_cast<RVTrainGameLogic&>(*BattleManager::GetInstance().Logic());
    EXPECT_EQ(board.expectedCount, lesson.guideTask.GetMaxProgress());
    EXPECT_EQ(board.shownTitle, lesson.guideTask.GetTitle());
    EXPECT_EQ(lessonHud.tip, "") << "the banner with the goal comes first";
    Dispatch(EventsDef::ON_INGAME_TIPS_POPUP);
    EXPECT_FALSE(lessonHud.tip.empty());

    // The same point {1, 4} needs no hint after the player's own shot, but asks for a swipe if the
    // player hasn't hit. For own shots, 9 as the second number asks for a shorter swipe and -1 for
    // a longer one, while -4 and 4 as the first number ask to aim further right and left.
    const struct {
        Fix64_3 landingPoint;
        bool isOwnShot;
        const char *hint, *marker;
    } mistakes[] = {{{-1, 4}, true, "试着滑动偏左一些", "onServeFailField"},
                    {{1, 4}, false, "需要滑动才能完成击球", "onMyFeather"},
                    {{1, -1}, true, "请多划动一些", "onMyFeather"},
                    {{1, 9}, true, "请少滑动一些", "overFeatherField"},
                    {{-4, 4}, true, "试着滑动偏右一些", "onFeatherFieldRight"},
                    {{4, 4}, true, "试着滑动偏左一些", "onFeatherFieldLeft"},
                    {{1, 0, 0}, true, "", nullptr},
                    {{1, 4}, true, "", nullptr}};  // inside the court, so no hint is needed
    // The markers are reached through their active parent, because they are themselves inactive
    // before and after they are shown.
    const SceneObject* const markers = SceneObject::FindActive("guideAssist(Clone)");
    ASSERT_TRUE(markers);
    for (const auto& [landingPoint, isOwnShot, hint, marker] : mistakes) {
        // Without this, a hint left over from the previous row could hide a missing one or spoil a
        // row that expects none.
        board.hint.clear();
        Dispatch(EventsDef::ON_GUIDE_FAIL_FALL, landingPoint, isOwnShot);
        EXPECT_EQ(board.hint, hint);
        if (!marker) continue;
        EXPECT_TRUE(markers->Find(marker)->ActiveSelf()) << marker;
        Run(0.7);
        EXPECT_FALSE(markers->Find(marker)->ActiveSelf()) << marker;
    }

    // If a sign explains the mistake, the lesson gives no second hint.
    Actor& player = *BattleManager::GetInstance().Logic()->actorMgr.GetHomeFieldActor();
    board.hint.clear();
    // A waiting hit means that the player has swiped. The landing point and the flag are those of
    // the second row above, which did produce a hint.
    player.hitMgr.waitToHit = {.shotType = ShotType::Drop_Far};
    Dispatch(EventsDef::ON_GUIDE_FAIL_FALL, Fix64_3{1, 4}, false);
    EXPECT_EQ(board.hint, "") << "the player has swiped too late";
    // The next case must be silent because of the bad hit alone, not because a swipe is still
    // waiting.
    player.hitMgr.ClearWaitHit();
    match.OnShuttleHit({.hitActorID = player.id,
                        .shotType = ShotType::Drop_Far,
                        .shotQualityLevel = RVBattleConst::BAD_QUALITY});
    Dispatch(EventsDef::ON_GUIDE_FAIL_FALL, Fix64_3{1, 9}, true);
    EXPECT_EQ(board.hint, "") << "the player has hit the shuttle too early";

    while (!match.IsOver()) Run(1);
    EXPECT_EQ(board.done, board.expectedCount);
    EXPECT_EQ(board.ended, 1);
    EXPECT_THAT(lessonHud.scores, testing::IsEmpty());
    // The lesson teaches clears, so each hint shows the swipe for a clear.
    EXPECT_THAT(lessonHud.slides, testing::Each(SlideType::Normal));
    EXPECT_GT(lessonHud.fades, 3) << "the hint disappears after each hit of the player";
    EXPECT_EQ(lessonHud.tip, "");
    // The first dispatch of this event opened a tip. The second one must not, since the lesson is
    // over.
    Dispatch(EventsDef::ON_INGAME_TIPS_POPUP);
    EXPECT_EQ(lessonHud.tip, "") << "the start banner was cancelled when the player left";
    MatchHud::Use(&hud);
}

// A lesson counts only one type of shot, even if another one wins the rally. The player then hears
// and sees nothing of a won point.
TEST_F(WatchedMatchTest, LessonSaysOnceWhyAShotDoesNotCount) {
    FakeLessonBoard board;
    match.mode = MatchMode::Tower;
    // The player must make no shot except the one that each case applies.
    match.isAutoPlayed = false;
    constexpr int Clears = 2, Drops = 7, Smashes = 12;
    // At most one of sign and hint is set in a row. If both are empty, the shot is the one that
    // the lesson counts. The loop doesn't reset board.done, so a row after the counting one could
    // see its old value.
    const struct {
        int floor;
        ShotType shot;
        std::optional<ShowImgType> sign;
        const char* hint;
    } cases[] = {{Clears, ShotType::Drop_Near, {}, "打成吊球了，请多划动一些"},
                 {Drops, ShotType::Drop_Far, {}, "打成高远球了，请少滑动一些"},
                 {Drops, ShotType::Stand_Smash, ShowImgType::WrongDirection, ""},
                 {Smashes, ShotType::Drop_Far, ShowImgType::MissedSmash, ""},
                 {Smashes, ShotType::Stand_Smash, {}, ""}};
    for (const auto& [floor, shot, sign, hint] : cases) {
        SCOPED_TRACE(fmt::format("shot {} on floor {}", static_cast<int>(shot), floor));
        board.hint.clear();
        hud.actorTip.reset();
        match.sounds.clear();
        ASSERT_EQ(match.Start(floor), "");
        BattleManager& manager = BattleManager::GetInstance();
        const RVGameLogic& logic = *manager.Logic();
        while (logic.actorMgr.GetHomeFieldActor()->swipeTiming.Mark() == SwipeMark::None) Run(0.02);
        // The loop above stops as soon as the timing mark appears. The short wait moves the swipe
        // past the very start of the mark.
        Run(0.1);
        MatchCommand{.shotType = shot, .strength = 0.5f}.Apply(manager);
        while (logic.IsPlaying()) Run(0.1);
        // The rally has to be won in every row. Otherwise a missing sound or banner would not show
        // that the type of shot was the reason.
        EXPECT_TRUE(logic.badmintonLogic.lastFinishState.isHomeFieldWin);
        // Used as a number below: true expects exactly 1 and false expects 0.
        const bool counts = !sign && *hint == '\0';
        EXPECT_EQ(hud.actorTip, sign);
        // A shot that gets a sign shows no tip of its own, so a smash on floor 7 leaves the tip of
        // the coach's last clear in place.
        EXPECT_EQ(hud.shotTip, sign ? ShotType::Drop_Far : shot) << "the coach plays clears";
        EXPECT_EQ(board.hint, hint);
        EXPECT_EQ(board.done, counts);
        EXPECT_EQ(match.sounds["win"], counts);
        const RVGameScene& scene = *RVGameScene::GetInstance();
        EXPECT_EQ(scene.pointWon->IsPlaying(), counts);
        EXPECT_FALSE(scene.pointLost->IsPlaying());
        EXPECT_EQ(hud.killBanners, counts);
    }
}

// The smash comes too early and makes the player stumble. The clear 0.1 s later is the wrong shot
// for this drill, but must not change the sign. The same clear after another second does change
// it, which shows that the stumble was what held it back.
TEST_F(WatchedMatchTest, SwipeDuringAStumbleDoesNotReplaceItsReason) {
    match.mode = MatchMode::Training;
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1001), "");
    BattleManager& manager = BattleManager::GetInstance();
    while (!manager.Logic()->IsPlaying()) Run(0.02);
    for (const ShotType shot : {ShotType::Stand_Smash, ShotType::Drop_Far}) {
        MatchCommand{.shotType = shot, .strength = 0.5f}.Apply(manager);
        Run(0.1);
        EXPECT_EQ(hud.actorTip, ShowImgType::EarlySmash);
    }
    Run(1);
    MatchCommand{.shotType = ShotType::Drop_Far, .strength = 0.5f}.Apply(manager);
    EXPECT_EQ(hud.actorTip, ShowImgType::MissedSmash) << "this drill teaches smashes";
}

TEST_F(WatchedMatchTest, TutorialShowsProgressOnlyInStepsThatRepeatAShot) {
    // The task is a member with an initializer, so it exists before the constructor body registers
    // the guide. CurGuideTask() lends it out without giving up ownership.
    struct Guide : MatchGuide {
        Guide() { MatchGuide::Use(this); }
        ~Guide() override { MatchGuide::Use(nullptr); }
        GuideBaseTask* CurGuideTask() const override { return task.get(); }
        std::unique_ptr<GuideBaseTask> task = std::make_unique<GuideBaseTask>();
    } guide;
    FakeLessonBoard board;
    // The tutorial below uses the scene and the players of this match.
    ASSERT_EQ(match.Start(1), "");
    const BattleManager& manager = BattleManager::GetInstance();
    EventDispatcher& events = Events();
    RVGuideGameLogic tutorial(
        App::Instance->globalDispatcher, [] {}, manager.tuning);
    // The tutorial is filled with players before the match is told about it.
    tutorial.EnterGame(manager.myInfo, manager.rivalInfo, 5);
    match.OnEnterGame(tutorial);
    EXPECT_EQ(board.expectedCount, 0);

    // A reference into the current task, so later changes are seen by the next event without
    // setting the task again.
    RVGuideStepConfig& step = guide.task->config;
    step.id = 7;
    step.stepType = GuideStepType::Guide_2;
    // Becomes the number of repetitions that the board announces.
    step.intParam2 = 3;
    events.Dispatch(EventsDef::ON_GUIDE_STEP_START, 1002, 7);
    EXPECT_EQ(board.expectedCount, 3);
    // No real progress is negative, so -1 tells an ignored event from one that reports 0.
    board.done = -1;
    // Ignored, because step 7 is the current one.
    events.Dispatch(EventsDef::ON_GUIDE_PROGRESS_UPDATE, 6);
    EXPECT_EQ(board.done, -1);
    events.Dispatch(EventsDef::ON_GUIDE_PROGRESS_UPDATE, 7);
    EXPECT_EQ(board.done, 0);
    step.stepType = GuideStepType::UI;
    // Earlier calls must not count: only the step without repetitions has to end the display.
    board.ended = 0;
    events.Dispatch(EventsDef::ON_GUIDE_STEP_START, 1002, 8);
    EXPECT_EQ(board.ended, 1);
    // The tutorial is a local object, so the match has to let go of it before it is destroyed.
    match.OnDestroyGame(tutorial);
}

}  // namespace
