/*
 * Runs whole games on SDL's dummy video driver and checks the window's size, place, input and
 * timing. The functions at the top are linked in place of SDL's own: they answer from static
 * variables or store there what they receive. A test adds a drawing callback to the overlay, which
 * runs once a frame, and then calls RunInWindow(). That returns an empty text or an error, and
 * only after Application::Quit() if the window opens. The static variables outlive a test, so one
 * that changes driver or screen puts it back.
 */
#include "engine/draw/window.h"
#include "engine/device/application.h"

#include <SDL2/SDL.h>

#include <cstdlib>

#include "engine/draw/screen.h"
#include "engine/draw/window_event.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using namespace engine;

// Replaces SDL's function, because SDL has no function that returns this rectangle.
static SDL_Rect inputPlace;
// Needs no extern "C", because SDL.h has declared the function with C linkage, and the definition
// keeps it.
void SDL_SetTextInputRect(const SDL_Rect* place) {
    inputPlace = *place;
}

// Replaces SDL's function, because there is no window manager that draws a title bar.
int SDL_GetWindowBordersSize(SDL_Window*, int* top, int*, int* bottom, int*) {
    *top = 28;
    *bottom = 4;
    return 0;
}

// Replace SDL's functions, because SDL's dummy driver has only one screen.
static const char* driver = "dummy";
static int screen = 0;
const char* SDL_GetCurrentVideoDriver() {
    return driver;
}
int SDL_GetWindowDisplayIndex(SDL_Window*) {
    return screen;
}
int SDL_GetDisplayUsableBounds(int number, SDL_Rect* bounds) {
    // The title bar and the lower border take 28 + 4 = 32 pixels, which leaves 736, 500 and 2160
    // for the window.
    constexpr int Heights[] = {768, 532, 2192};
    *bounds = {0, 0, 1024, Heights[number]};
    return 0;
}

// Replaces SDL's function, because SDL has no function that returns the icon.
static std::vector<std::uint32_t> icon;
void SDL_SetWindowIcon(SDL_Window*, SDL_Surface* surface) {
    // Takes the surface as one run of w * h pixels with 32 bits each, which requires rows without
    // padding.
    const auto* const pixels = static_cast<std::uint32_t*>(surface->pixels);
    icon.assign(pixels, pixels + surface->w * surface->h);
}

// Replaces SDL's function, because the dummy keyboard only has the US layout.
static std::string keyboard;  // the characters of its keys without Shift
// A printed ASCII character that is missing in keyboard has no key. Everything else, such as
// Escape or a letter above 127, gets SDL_SCANCODE_A, which only says that some key exists.
SDL_Scancode SDL_GetScancodeFromKey(SDL_Keycode key) {
    const bool isPrinted = key > ' ' && key < 128;
    return isPrinted && keyboard.find(static_cast<char>(key)) == keyboard.npos
               ? SDL_SCANCODE_UNKNOWN
               : SDL_SCANCODE_A;
}

struct WindowTest : EngineTest {
    // SDL reads this variable when its video starts, so it is set before RunInWindow(). The 1
    // replaces an older value, such as the one that ReportsAMissingDisplay leaves behind.
    WindowTest() { setenv("SDL_VIDEODRIVER", "dummy", 1); }
};

TEST_F(WindowTest, RunsFramesUntilTheApplicationQuits) {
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
    EXPECT_EQ(drawn, 3) << "no frame is drawn after Quit()";
}

struct WindowPlaceTest : WindowTest, testing::WithParamInterface<std::array<int, 4>> {};
// The values are the screen, the wanted height, the resulting height and the y position below the
// title bar. 960 does not fit on screen 0, so the window gets 736 and starts at 28. With 700, 768
// - 732 = 36 pixels are left, and half of them go above: 28 + 18 = 46. On screen 2, it is (2192 -
// 1472) / 2 + 28 = 388.
INSTANTIATE_TEST_SUITE_P(Heights, WindowPlaceTest,
                         testing::Values(std::array{0, 960, 736, 28}, std::array{0, 700, 700, 46},
                                         std::array{2, 960, 1440, 388}));  // high DPI

TEST_P(WindowPlaceTest, FitsOnTheScreenTogetherWithTheTitleBar) {
    const auto [number, wanted, height, top] = GetParam();
    screen = number;
    const Owner test;
    int y = 0;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        SDL_GetWindowPosition(SDL_GetWindowFromID(1), nullptr, &y);
        Application::Quit();
    });
    EXPECT_EQ(RunInWindow({"Test", wanted * 9 / 16, wanted}), "");
    // Whole numbers cut off the fraction: 700 * 9 / 16 is 393.
    EXPECT_EQ(Screen::Size(),
              Vector2(static_cast<float>(height * 9 / 16), static_cast<float>(height)));
    EXPECT_EQ(y, top);
    screen = 0;
}

TEST_F(WindowTest, FitsOnTheScreenThatWaylandHasChosen) {
    driver = "wayland";
    const Owner test;
    Clock::SetTargetFrameRate(1000);
    std::vector<float> heights;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        // The size is stored before screen changes, so a change shows in the next element at the
        // earliest: heights[0] is 736, and heights[1] is 500.
        heights.push_back(Screen::Size().y);
        // At the border of two screens, the smaller window is on the first screen again.
        screen = heights.size() == 1 ? 1 : 0;
        // Later, the player moves it to the second screen, and then back to the first one.
        if (heights.size() > 50 && heights.size() <= 100) screen = 1;
        if (heights.size() == 102) Application::Quit();
    });
    EXPECT_EQ(RunInWindow({"Test", 540, 960}), "");
    EXPECT_EQ(heights[0], 736);
    // Screen 0 is reported again from the second to the 50th frame, but the window must stay
    // small. If it grew to 736, it would reach the second screen again and could switch between
    // both sizes forever.
    for (int frame = 1; frame <= 100; ++frame) EXPECT_EQ(heights[frame], 500) << frame;
    // After 50 frames on the second screen, screen goes back to 0 at 101 elements. This time the
    // window has to follow.
    EXPECT_EQ(heights[101], 736);
    driver = "dummy";
    screen = 0;
}

TEST_F(WindowTest, KeepsTheSizeThatATilingWindowManagerHasChosen) {
    SDL_Init(SDL_INIT_VIDEO);
    // SDL calls a watch while the event is being added to the queue, so the window is resized
    // before the game can read that event. SDL ignores the result.
    const auto tile = [](void*, SDL_Event* event) {
        if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_SHOWN)
            SDL_SetWindowSize(SDL_GetWindowFromID(event->window.windowID), 500, 700);
        return 0;
    };
    SDL_AddEventWatch(tile, nullptr);
    const Owner test;
    Screen::Overlay().Add(test.GetLife(), [](Batch&) { Application::Quit(); });
    EXPECT_EQ(RunInWindow({"Test", 540, 960}), "");
    EXPECT_EQ(Screen::Size(), Vector2(500, 700));
}

// In a wide window, the game uses the middle.
TEST_F(WindowTest, ShowsTheInputMethodWhereThePlayerTypes) {
    const Owner test;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        EXPECT_EQ(Screen::Size(), Vector2(300, 400));
        Screen::SetCaretArea({100, 50, 2, 30});
        Application::Quit();
    });
    EXPECT_EQ(RunInWindow({"Test", 500, 400}), "");
    // The game uses 300 of the 500 pixels, which leaves 100 on each side, so x is 100 + 100.
    EXPECT_EQ(inputPlace.x, 200);
    // The game counts y from the bottom and SDL from the top: 400 - 50 - 30 = 320 is the caret's
    // upper edge.
    EXPECT_EQ(inputPlace.y, 320);
    EXPECT_EQ(inputPlace.w, 2);
    EXPECT_EQ(inputPlace.h, 30);
}

TEST_F(WindowTest, PlacesTheIconInASquare) {
    const Owner test;
    Texture image(20, 10);
    std::ranges::fill(image.pixels, 0x80800000);  // half transparent blue
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        SetWindowIcon(image);
        Application::Quit();
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    ASSERT_EQ(icon.size(), 128u * 128);
    // The 20 x 10 image is enlarged to 128 x 64 and fills the rows 32 to 95, so row 64 is inside
    // and row 16 is transparent. Blue divided by alpha, 0x80 / 0x80, is full blue.
    EXPECT_EQ(icon[64 * 128], 0x80FF0000) << "SDL expects colours that are not premultiplied";
    EXPECT_EQ(icon[16 * 128 + 64], 0u);
}

TEST_F(WindowTest, ReportsTheTimeOfEachTouchEvent) {
    const Owner test;
    std::vector<double> times;
    WindowEvents().Add(test.GetLife(), [&](const WindowEvent& event) {
        if (event.touch) times.push_back(event.time);
    });
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        // The events of the first frame are handled before the second one is drawn. Without this
        // line, they would be sent again.
        if (!times.empty()) return Application::Quit();
        SDL_Event event{};
        event.tfinger = {.type = SDL_FINGERDOWN, .timestamp = 1000};
        // SDL_PushEvent() would replace the timestamp with the current time. SDL_PeepEvents()
        // keeps it, so the events are exactly 140 milliseconds apart.
        SDL_PeepEvents(&event, 1, SDL_ADDEVENT, 0, 0);
        event.tfinger = {.type = SDL_FINGERUP, .timestamp = 1140};
        SDL_PeepEvents(&event, 1, SDL_ADDEVENT, 0, 0);
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    ASSERT_EQ(times.size(), 2u);
    EXPECT_NEAR(times[1] - times[0], 0.14, 1e-9);
}

// Sends the events of a key that is pressed, followed by the text that it types.
static void PressKey(SDL_Keysym key, const char* text) {
    SDL_Event event{};
    event.key.type = SDL_KEYDOWN;
    event.key.keysym = key;
    SDL_PushEvent(&event);
    // SDL_PushEvent() has copied the event, so the variable can be used again.
    event = {};
    event.text.type = SDL_TEXTINPUT;
    SDL_strlcpy(event.text.text, text, sizeof(event.text.text));
    SDL_PushEvent(&event);
}

// If the layout has the Latin letters, the character decides: Dvorak types v where the US layout
// has a full stop, and the name is V. Russian has no v, so the place of the key decides. French
// types & at the place of 1, and no key types 1 without Shift, so the place decides there too.
// Turkish F keeps ç, because its v is on another key.
TEST_F(WindowTest, FindsShortcutsInAllKeyboardLayouts) {
    const std::string latin = "abcdefghijklmnopqrstuvwxyz;,.", digits = "1234567890";
    const struct {
        const char* layout;
        std::string keys;
        SDL_Scancode pressed;
        SDL_Keycode character;
        const char* name;
    } cases[] = {{"US", latin + digits, SDL_SCANCODE_V, 'v', "V"},
                 {"Russian", digits + ".", SDL_SCANCODE_V, 0x43C, "V"},
                 {"Dvorak", latin + digits, SDL_SCANCODE_PERIOD, 'v', "V"},
                 {"French", latin, SDL_SCANCODE_Q, 'a', "A"},
                 {"French", latin, SDL_SCANCODE_1, '&', "1"},
                 {"Turkish F", latin + digits, SDL_SCANCODE_V, 0xE7, "ç"},
                 {"Escape at `", latin + digits, SDL_SCANCODE_GRAVE, SDLK_ESCAPE, "Escape"}};
    const Owner test;
    std::vector<std::string> received;
    WindowEvents().Add(test.GetLife(), [&](const WindowEvent& event) {
        if (event.kind == WindowEvent::Kind::KeyDown || event.kind == WindowEvent::Kind::Text)
            received.push_back(event.text);
    });
    std::size_t next = 0;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        // Each frame checks the key that the frame before has sent. Only its name may arrive,
        // because the text "x" belongs to a shortcut.
        if (next > 0) {
            const auto& last = cases[next - 1];
            EXPECT_EQ(received, std::vector<std::string>{last.name}) << last.layout;
            received.clear();
        }
        if (next == std::size(cases)) return Application::Quit();
        keyboard = cases[next].keys;
        PressKey({cases[next].pressed, cases[next].character, KMOD_LCTRL, 0}, "x");
        ++next;
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    EXPECT_EQ(next, std::size(cases));
}

// On some keyboards, Ctrl and Alt together act as AltGr, which types characters such as @. An input
// method can send text while Ctrl is held, because Ctrl and the space bar switch it off.
TEST_F(WindowTest, OnlyIgnoresTheTextOfShortcuts) {
    const Owner test;
    std::string typed;
    WindowEvents().Add(test.GetLife(), [&](const WindowEvent& event) {
        if (event.kind == WindowEvent::Kind::Text) typed += event.text;
    });
    int frames = 0;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        if (++frames > 1) return Application::Quit();
        // Only Ctrl and V form a shortcut, so only the text "v" is dropped. A press of Ctrl alone
        // must not swallow the text that follows.
        PressKey({SDL_SCANCODE_A, 'a', 0, 0}, "a");
        PressKey({SDL_SCANCODE_V, 'v', KMOD_LCTRL, 0}, "v");
        PressKey({SDL_SCANCODE_Q, 'q', KMOD_LCTRL | KMOD_RALT, 0}, "@");
        PressKey({SDL_SCANCODE_LCTRL, SDLK_LCTRL, KMOD_LCTRL, 0}, "羽");
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    EXPECT_EQ(typed, "a@羽");
}

TEST_F(WindowTest, GameContinuesWhereItWasAfterAPause) {
    constexpr int Length = 100;  // milliseconds
    // A timer brings the window back, because the test can't rely on a frame being drawn while it
    // is hidden.
    const auto hide = [] {
        SDL_Window* const window = SDL_GetWindowFromID(1);
        const auto bringBack = [](Uint32, void* hidden) -> Uint32 {
            SDL_ShowWindow(static_cast<SDL_Window*>(hidden));
            return 0;  // 0: SDL does not call this timer again
        };
        SDL_HideWindow(window);
        SDL_AddTimer(10 * Length, bringBack, window);  // on a busy machine, a frame takes longer
    };
    const auto stop = [] {
        // $PPID is the test program. The shell is a process of its own, so it keeps running and
        // can wake the program.
        EXPECT_EQ(std::system("kill -STOP $PPID; sleep 0.1; kill -CONT $PPID"), 0);
    };
    const struct {
        const char* name;
        std::function<void()> interrupt;
        // Limits in seconds for the game's step after the interruption. A hidden window and a
        // stopped program must add exactly 0, while a slow frame counts as game time.
        double shortestStep, longestStep;
    } cases[] = {{"a hidden window", hide, 0, 0},
                 {"a stopped program", stop, 0, 0},
                 {"a slow frame", [] { SDL_Delay(Length); }, 0.099, 0.4}};
    const Owner test;
    const auto* next = std::begin(cases);
    double before = 0;
    Screen::Overlay().Add(test.GetLife(), [&](Batch&) {
        if (next != std::begin(cases)) {
            const auto& last = next[-1];
            EXPECT_GE(Clock::UnscaledDeltaTime(), last.shortestStep) << last.name;
            EXPECT_LE(Clock::UnscaledDeltaTime(), last.longestStep) << last.name;
            EXPECT_GE(Clock::RealTime() - before, 0.099) << last.name;
        }
        if (next == std::end(cases)) return Application::Quit();
        before = Clock::RealTime();
        (next++)->interrupt();
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    EXPECT_EQ(next, std::end(cases));
}

TEST_F(WindowTest, ReportsThatNoBrowserIsInstalled) {
    const Owner test;
    // A copy, because setenv() can make the pointer from getenv() invalid.
    const std::string path = std::getenv("PATH");
    Screen::Overlay().Add(test.GetLife(), [](Batch&) {
        setenv("PATH", "/nowhere", 1);
        EXPECT_FALSE(Application::OpenUrl("https://example.com"));
        Application::Quit();
    });
    EXPECT_EQ(RunInWindow({"Test", 240, 320}), "");
    setenv("PATH", path.c_str(), 1);
}

TEST_F(WindowTest, ReportsAMissingDisplay) {
    // SDL has no driver of this name, so its video can't start. The next WindowTest sets the
    // variable to dummy again.
    setenv("SDL_VIDEODRIVER", "none such", 1);
    EXPECT_EQ(RunInWindow({"Test"}), "there is no display to open a window on");
}
