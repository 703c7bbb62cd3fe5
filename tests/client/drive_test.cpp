// Tests the automatic player for matches, and the scripts that record and replay its touches.
#include "drive/swipe_player.h"

#include <thread>

#include "advanced_player_test.h"
#include "client/first_scene.h"
#include "client/services.h"
#include "drive/local_game.h"
#include "drive/offline_matches.h"
#include "drive/ui_navigator.h"
#include "engine/draw/screen.h"
#include "engine/tasks/background.h"
#include "engine/tasks/random.h"
#include "engine/ui/input.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "support/engine_test.h"

namespace {

TEST(TouchScriptTest, ParsesItsOwnOutputAndReportsTheLineOfAnError) {
    // The lines are out of order on purpose, as the parser sorts actions by time. A tap becomes a
    // down and, one frame later, an up. A swipe of 0.05 seconds spans three frames: moves at one
    // and two thirds of the way, (10, 20) and (20, 40), then an up at (30, 60).
    const TouchScript script = TouchScript::Parse(R"(
9 end
1 swipe 0 0 to 30 60 in 0.05  # one move on the way, and one
0.5 tap 5 6
)");
    std::string text;
    for (const TouchAction& action : script.actions) text += action.ToString() + "\n";
    EXPECT_EQ(text,
              "0.500 down 5 6\n0.517 up 5 6\n"
              "1.000 down 0 0\n1.017 move 10 20\n1.033 move 20 40\n1.050 up 30 60\n9.000 end\n");
    // Reading the expanded text again must not expand it further: it stays at seven actions.
    EXPECT_EQ(TouchScript::Parse(text).actions.size(), script.actions.size());
    EXPECT_TRUE(TouchScript::Parse("1 tap 5 6\n2 tip 5 6\n").error.starts_with("line 2: "));
}

// Runs the whole client and plays a match by touch for some seconds, or replays recorded touches.
struct PlayedMatch {
    explicit PlayedMatch(double seconds, const TouchScript* replay = nullptr, int seed = 1) {
        engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
        // Loading then ends within a fixed frame and does not depend on the speed of the machine,
        // which a replay needs in order to match.
        engine::FinishWorkEveryFrame(true);
        // Seeded before the game starts, so that random numbers drawn during the start depend on
        // the seed too.
        engine::Random::Seed(seed);
        engine::Screen::SetSize(540, 960);
        client::StartGame();
        client::BuildFirstScene();
        OfflineMatches match;
        match.Play(1);
        SwipePlayer player(1);
        double time = 0;
        const auto subscription =
            engine::Input::Events().Add([&](const engine::WindowEvent& event) {
                // Indexed by the kind of the event, so the order must be that of the kinds in
                // WindowEvent.
                const TouchAction::Kind kinds[] = {TouchAction::Kind::Down, TouchAction::Kind::Move,
                                                   TouchAction::Kind::Up};
                // `time` is captured by reference, so each action gets the time of the frame in
                // which it happens. Replayed touches are recorded as well.
                recorded.actions.push_back(
                    {time, kinds[static_cast<int>(event.kind)], event.position, {}});
            });
        std::size_t next = 0;
        // Time is computed from the frame number and not summed up, so both runs get exactly the
        // same values and a recorded action is due in its original frame.
        for (int frame = 0; time < seconds; time = ++frame / 60.0) {
            if (!replay) player.Update(time);
            // Does all actions that are due, before the step, just where the player would have
            // made them.
            for (; replay && next < replay->actions.size() && replay->actions[next].time <= time;
                 ++next)
                replay->actions[next].Do();
            engine::Step(1 / 60.0);
        }
        // The results are copied now, since the match object ends with this constructor.
        randomSeed = BattleManager::GetInstance().Logic()->random.GetSeed();
        const auto& score = BattleManager::GetInstance().Logic()->statisticsMgr;
        home = score.homeCourtScore;
        away = score.awayCourtScore;
        frames = BattleManager::GetInstance().serverFrame;
    }

    // Declared first, so the engine exists before the constructor body uses it and outlives the
    // other members.
    engine::Engine engine;
    TouchScript recorded;
    int home = 0, away = 0, frames = 0;
    std::int64_t randomSeed = 0;
};

TEST(DriveTest, ReplayedTouchesGiveTheSameScore) {
    TouchScript recorded;
    int home = 0, away = 0, frames = 0;
    {
        // The inner scope destroys the first engine before the second run creates its own.
        const PlayedMatch first(60);
        recorded = first.recorded;
        home = first.home;
        away = first.away;
        frames = first.frames;
    }
    // Two runs without points would agree too, so the match must have had at least two.
    EXPECT_GE(home + away, 2);
    const PlayedMatch second(60, &recorded);
    EXPECT_EQ(second.home, home);
    EXPECT_EQ(second.away, away);
    EXPECT_EQ(second.frames, frames);
}

TEST(DriveTest, MatchesOfDifferentRunsUseDifferentRandomNumbers) {
    // One second is enough, because the seed is compared and not the score. Each temporary match
    // is gone before the next one starts.
    const auto randomSeed = [](int seed) { return PlayedMatch(1, nullptr, seed).randomSeed; };
    EXPECT_NE(randomSeed(1), randomSeed(2));
}

class UiNavigatorTest : public AdvancedPlayerTest {};

TEST_F(UiNavigatorTest, FindsButtonsFromTopToBottomEachTimeAListOpens) {
    for (const char* const time : {"first", "second"}) {
        UIChapterSelection::Open();
        ASSERT_TRUE(SkipStoriesUntil([] { return UIChapterSelection::IsOpen(); }));
        WaitFor(1);
        const std::vector<engine::Vector2> points =
            UiNavigator::FindButtons("UIChapterSelection/btn");
        EXPECT_GE(points.size(), 2u);
        // The y axis points up, so descending values run from top to bottom.
        EXPECT_TRUE(std::ranges::is_sorted(points, std::greater(), &engine::Vector2::y)) << time;
        UIChapterSelection::Close();
        WaitFor(0.5);
    }
}

// On a busy machine, a minute of game time could otherwise pass before a dialog is loaded.
TEST_F(EngineTest, FramesOfALocalGameWaitForWorkInTheBackground) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    LocalGame game({.folder = folder});
    for (int frame = 0; frame < 60; ++frame) game.Step(1 / 60.0);
    bool isFinished = false;
    // The work sleeps for 200 milliseconds, far longer than a frame would take by itself. It can
    // be finished after a single step only if that step waits for it.
    engine::InBackground(
        {}, [] { std::this_thread::sleep_for(std::chrono::milliseconds(200)); },
        [&isFinished] { isFinished = true; });
    game.Step(1 / 60.0);
    EXPECT_TRUE(isFinished);
}

}  // namespace
