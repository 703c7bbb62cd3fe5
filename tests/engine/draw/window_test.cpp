#include "engine/draw/window.h"
#include "engine/device/application.h"

#include <cstdlib>

#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using namespace engine;

struct WindowTest : EngineTest {
    WindowTest() { setenv("SDL_VIDEODRIVER", "dummy", 1); }
};

TEST_F(WindowTest, ShowsFramesUntilSomebodyQuits) {
    const Owner test;
    int drawn = 0;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        if (++drawn == 3) Application::Quit();
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    EXPECT_EQ(drawn, 3);
    EXPECT_EQ(Clock::FrameCount(), 3);
    EXPECT_EQ(Screen::Size(), Vector2(240, 320));
    Run(0.1);
    EXPECT_EQ(drawn, 3) << "nobody looks any more";
}

TEST_F(WindowTest, SaysWhatPreventsIt) {
    setenv("SDL_VIDEODRIVER", "none such", 1);
    EXPECT_EQ(RunInWindow({"Test"}), "there is no display to open a window on");
}
