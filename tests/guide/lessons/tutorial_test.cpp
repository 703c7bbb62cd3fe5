// Tests the tutorial and its tips in a match.
#include <gmock/gmock.h>

#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "core/utils/pause_utils.h"
#include "data/match/player_facts_from_data.h"
#include "engine/tasks/clock.h"
#include "guide/lessons/lv_guide_util.h"
#include "guide/lessons/rv_guide_manager.h"
#include "headless/match_script.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/match_hud.h"
#include "support/lobby_test.h"
#include "ui/panels/guide.h"

namespace {

// Keeps the latest tip as a string instead of drawing it. Closing a tip empties the string, so a
// comparison with "" shows that no tip is visible.
struct Hud : MatchHud {
    void ShowGuideTips(const std::string& text) override { tip = text; }
    void CloseGuideTips() override { tip.clear(); }
    std::string tip;
};

class TutorialTest : public LobbyTest {
  protected:
    // Both Use calls hand out addresses of members, which already exist when this body runs. The
    // handlers turn guide events into text, so that one comparison checks the events, their
    // arguments and their order.
    TutorialTest() {
        MatchHud::Use(&hud);
        MatchGuide::Use(&guides);
        EventDispatcher& events = Events();
        events.Register(EventsDef::ON_GUIDE_STEP_START, this, &TutorialTest::OnStep);
        events.Register(EventsDef::ON_GUIDE_FINISH, this, &TutorialTest::OnFinish);
        events.Register(EventsDef::ON_GUIDE_PROGRESS_UPDATE, this, &TutorialTest::OnProgress);
    }
    // BattleManager outlives the fixture, so its match is closed first, while hud and guides still
    // exist. The two pointers are then reset, because their targets are destroyed right after this
    // body.
    ~TutorialTest() override {
        BattleManager::GetInstance().OnLogout();
        MatchGuide::Use(nullptr);
        MatchHud::Use(nullptr);
    }
    void OnStep(int guide, int step) { callLog += fmt::format("step {}.{} ", guide, step); }
    void OnFinish(int guide) { callLog += fmt::format("end {} ", guide); }
    void OnProgress(int step) { callLog += fmt::format("done {} ", step); }

    // A failed ASSERT_TRUE leaves just this helper, so the calling test would go on without a
    // running match.
    void StartTutorial() {
        const MatchPlan plan = *PlanMatch(MatchMode::Tutorial, 1001);
        manager.myInfo = MakePlayer(1002);
        manager.rivalInfo = MakeOpponent(plan);
        ASSERT_TRUE(manager.PreloadGame(plan));
        manager.StartGame();
    }
    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    static void Hit(bool isByPlayer, ShotType type) {
        Logic().Dispatcher().Dispatch(EventsDef::ON_PLAYER_HIT, Shot(isByPlayer, type));
    }
    // Calls the task directly, without simulating a flight. The sign of z picks the side of the
    // court: the tests use -1 for the player's half and 3 for the coach's.
    static void LandShuttle(GuideBaseTask& task, bool isByPlayer, ShotType type, float z) {
        task.OnBadmintonFall(Shot(isByPlayer, type), Fix64_3(0.5f, 0.0f, z));
    }
    static HitInfo Shot(bool isByPlayer, ShotType type) {
        HitInfo hit;
        hit.hitActorID = Logic().actorMgr.GetActor(isByPlayer)->id;
        hit.shotType = type;
        return hit;
    }

    Hud hud;
    LvGuideUtil guides;
    BattleManager& manager = BattleManager::GetInstance();
};

TEST_F(TutorialTest, EndsAfterTwoReturns) {
    StartTutorial();
    EXPECT_EQ(callLog, "step 1001.0 ");
    const GuideBaseTask& task = *guides.CurGuideTask();
    EXPECT_EQ(task.GetTitle(), "成功回球");
    std::string tips;
    // At 0.02 seconds a step, 50 * 300 steps are 300 seconds of match time. The limit ends the
    // loop if the match never finishes, and the check after it then fails.
    for (int frame = 0; manager.isInBattle && frame < 50 * 300; ++frame) {
        // The tip is empty again once the match is over, so the last text that was shown is kept
        // for the check below.
        if (hud.tip != tips && !hud.tip.empty()) tips = hud.tip;
        if (Logic().badmintonLogic.IsInBulletTime())
            MatchCommand{.shotType = ShotType::Drop_Far, .strength = 0.5f}.Apply(manager);
        manager.OnPhysicsStep(0.02f);
    }
    EXPECT_FALSE(manager.isInBattle);
    EXPECT_EQ(manager.Report().result, MatchResult::Win);
    EXPECT_EQ(tips, "恰当时机向下长划，打出空中扣杀");
    EXPECT_EQ(callLog, "step 1001.0 done 90 done 90 end 1001 ");
    EXPECT_EQ(player.userData->curGuideId, 1002);
    EXPECT_EQ(hud.tip, "");
}

TEST_F(TutorialTest, CountsShotsThatTheCoachReturnsOrThatLandInside) {
    using enum ShotType;
    StartTutorial();
    const auto start = [](GuideStepType type) {
        RVGuideStepConfig step;
        step.id = 7;
        step.stepType = type;
        auto task = MakeRallyLesson(step);
        task->StartTask({});
        return task;
    };
    auto task = start(GuideStepType::Guide_2);
    EXPECT_EQ(task->GetTitle(), "打出高远球");
    Hit(true, Drop_Near);
    Hit(false, Drop_Far);
    EXPECT_EQ(task->GetCurProgress(), 0) << "the first task is a clear";
    LandShuttle(*task, true, Drop_Far, -1);
    EXPECT_EQ(task->GetCurProgress(), 0) << "the shuttle landed on the player's own side";
    LandShuttle(*task, true, Drop_Far, 3);
    EXPECT_EQ(task->GetCurProgress(), 1);
    EXPECT_EQ(Logic().curState, GameState::SINGLE_FINISH);
    EXPECT_EQ(task->GetTitle(), "打出吊球");
    // The near drop is now the right shot, but it must still be returned: a serve by the coach is
    // no return, whereas the Drop_Far after it raises the progress to 2.
    Hit(true, Drop_Near);
    Hit(false, Serve);
    EXPECT_EQ(task->GetCurProgress(), 1);
    Hit(false, Drop_Far);
    EXPECT_EQ(task->GetCurProgress(), 2);
    // Both tasks are done, so this landing ends the whole lesson. The earlier one gave
    // SINGLE_FINISH because the second task was still open.
    LandShuttle(*task, false, Drop_Far, 3);
    EXPECT_EQ(Logic().curState, GameState::ALL_FINISH);

    // The first half leaves curState at ALL_FINISH. A new match keeps the last check from passing
    // on that old value.
    StartTutorial();
    task = start(GuideStepType::Serve);
    EXPECT_EQ(hud.tip, "向上滑动即可发球");
    Hit(true, Serve);
    EXPECT_EQ(hud.tip, "");
    Hit(false, Drop_Far);
    EXPECT_EQ(task->GetCurProgress(), 1);
    EXPECT_TRUE(task->IsWanted(Stand_Smash) && !task->IsWanted(Drop_Far)) << hud.tip;
    LandShuttle(*task, true, Drop_Far, 3);
    EXPECT_EQ(Logic().curState, GameState::ALL_FINISH);
}

TEST_F(TutorialTest, TipStepsWaitForTheirEventAndThenForATap) {
    StartTutorial();
    // Declared before the task, so that it outlives the callback that refers to it.
    bool isOver = false;
    const auto task = MakeTipStep(*RVGuideConfig::GetGuideStepConfig(3));
    task->StartTask([&] { isOver = true; });
    Run(0.2);
    EXPECT_FALSE(UIGuide::IsOpen()) << "the step has not received its start event";
    Logic().Dispatcher().Dispatch(EventsDef::ON_AWAY_HIT_ON_NET);
    Run(0.5);
    ASSERT_TRUE(UIGuide::IsOpen());
    EXPECT_EQ(Text<UIGuide>("title"), "林澄");
    EXPECT_TRUE(Logic().IsPause());
    Tap<UIGuide>("bgBtn");
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(UIGuide::IsOpen() || Logic().IsPause());
}

class GuideTipsTest : public LobbyTest {
  protected:
    static engine::Rect RectOf(const char* mask) {
        const auto& node = *Panels::Find(UIGuideTips::Info())
                                .View()
                                ->Object()
                                .Find(fmt::format("content/UpMasks/{}", mask))
                                ->Get<engine::Rectangle>();
        return {node.anchoredPosition.x, node.anchoredPosition.y, node.Width(), node.Height()};
    }
};

TEST_F(GuideTipsTest, MasksCoverEverythingExceptTheHole) {
    UIGuideTips::Show(
        "tip", GuidTipsPosType::Up,
        GuideTipsMaskParameter{true, GuideTipsMaskType::Custom, {-100, 200, 200, 250}}, false,
        true);
    Run(0.5);
    const engine::Vector2 layerSize = Node<UIGuideTips>("UpMasks").Get<engine::Rectangle>()->Size();
    const engine::Vector2 halfSize = layerSize * 0.5f;
    // The hole is measured from the centre of the layer: x runs from -100 to 100, and y from 200
    // to 200 + 250 = 450. So Above starts at halfSize.y + 450 and is halfSize.y - 450 high, while
    // Left and Right are halfSize.x - 100 wide.
    EXPECT_EQ(RectOf("Above"), (engine::Rect{0, halfSize.y + 450, layerSize.x, halfSize.y - 450}));
    EXPECT_EQ(RectOf("Left"), (engine::Rect{0, halfSize.y + 200, halfSize.x - 100, 250}));
    EXPECT_EQ(RectOf("Right"),
              (engine::Rect{halfSize.x + 100, halfSize.y + 200, halfSize.x - 100, 250}));
    EXPECT_EQ(RectOf("Below"), (engine::Rect{0, 0, layerSize.x, halfSize.y + 200}));
    EXPECT_EQ(Node<UIGuideTips>("ExclamationImg").Get<engine::Rectangle>()->anchoredPosition,
              (engine::Vector2{30, 405}));
    UIGuideTips::HideMask();
    EXPECT_FALSE(Node<UIGuideTips>("UpMasks").ActiveSelf());
}

TEST_F(GuideTipsTest, TipClosedWhileLoadingStaysClosed) {
    UIGuideTips::Show("tip", GuidTipsPosType::Down);
    // No time has passed since Show, so the panel is still loading. Close must cancel that pending
    // opening without hindering the next Show.
    UIGuideTips::Close();
    Run(0.5);
    EXPECT_FALSE(UIGuideTips::IsOpen());
    UIGuideTips::Show("next", GuidTipsPosType::Down);
    Run(0.5);
    EXPECT_EQ(Text<UIGuideTips>("DownTip"), "next");
}

}  // namespace
