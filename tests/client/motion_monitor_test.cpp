// Tests the monitor that finds leaps during the rallies of automatic players.
#include "drive/motion_monitor.h"

#include "engine/draw/camera.h"
#include "engine/tasks/step.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/foot_steps.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/watched_match_fixture.h"

using engine::Vector3;

namespace {

// The fixture adds two helpers. Names reduces the faults of a monitor to their names, in the order
// in which the monitor lists them, and Move shifts a node by a distance from where it is now.
class MotionMonitorTest : public WatchedMatchTest {
  protected:
    static std::vector<std::string> Names(const MotionMonitor& monitor) {
        std::vector<std::string> names;
        for (const MotionMonitor::Fault& fault : monitor.Faults()) names.push_back(fault.what);
        return names;
    }
    static void Move(engine::SceneObject& node, Vector3 distance) {
        node.Transform().SetPosition(node.Transform().Position() + distance);
    }
};

// Runs at the frame rates of ./dev monkey and ./dev careers.
TEST_F(MotionMonitorTest, ReportsNothingInAnOrdinaryMatch) {
    for (const int framesPerSecond : {60, 20}) {
        // A new monitor for each frame rate keeps the faults of the two passes apart. It exists
        // before the match starts, so it also watches the start.
        const MotionMonitor monitor;
        ASSERT_EQ(match.Start(4), "");
        // Both rates cover 60 seconds of game time: 3600 frames at 60 per second, 1200 at 20.
        for (int frame = 0; frame < framesPerSecond * 60; ++frame)
            engine::Step(1.0 / framesPerSecond);
        // Guards against an empty success: a match in which hardly anybody swings would have no
        // leaps to report either.
        EXPECT_GT(match.swipes.size(), 5u);
        for (const MotionMonitor::Fault& fault : monitor.Faults())
            ADD_FAILURE() << framesPerSecond << ": " << fault.text;
    }
}

TEST_F(MotionMonitorTest, NamesWhatHasLeaptDuringARally) {
    ASSERT_EQ(match.Start(4), "");
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    // Waits at most 1200 frames, or 20 seconds, for a rally to begin.
    for (int frame = 0; frame < 60 * 20 && !logic.IsPlaying(); ++frame) engine::Step(1 / 60.0);
    ASSERT_TRUE(logic.IsPlaying());
    Run(0.2);
    const ActorView& player = *match.View()->actorViewMgr.GetHomeView();
    engine::Camera& camera = *engine::Camera::Main();
    const FootSteps& steps = *player.RoleShowCtrl()->actorGo->Get<FootSteps>();
    struct Case {
        const char* name;
        std::function<void()> leap;
    };
    for (const Case& leapCase :
         {Case{"the view",
               [&] {
                   Move(camera.Object(), {1, 0, 0});
               }},
          Case{"the view's width", [&] { camera.fieldOfView += 6; }},
          Case{"the player",
               [&] {
                   Move(*player.Trans(), {0.5f, 0, 0});
               }},
          Case{"the shuttle",
               [&] {
                   Move(*RVGameScene::GetInstance()->badminton, {0, 0, 1.6f});
               }},
          Case{"the player's left foot", [&] {
                   Move(*steps.feet[0], {0, 0, 0.7f});
               }}}) {
        const engine::CancellationSource life;
        // Arms the handler below. It runs in every frame, but std::exchange resets the flag at the
        // first use, so the thing leaps in a single frame only.
        bool leaps = false;
        // After everything has moved, and before the monitor looks at it.
        engine::During(engine::Phase::Destroy).Add(life.GetLife(), [&] {
            if (std::exchange(leaps, false)) leapCase.leap();
        });
        const MotionMonitor monitor;
        Run(0.05);
        // Without this check, a fault from before the leap could satisfy the expectation below.
        EXPECT_THAT(Names(monitor), testing::IsEmpty()) << leapCase.name;
        leaps = true;
        engine::Step(1 / 60.0);
        // Contains allows further names, because one leap may set off other faults too.
        EXPECT_THAT(Names(monitor), testing::Contains(leapCase.name));
        Run(0.1);
    }
}

}  // namespace
