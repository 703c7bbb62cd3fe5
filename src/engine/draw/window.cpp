#include "engine/draw/window.h"

#include <SDL.h>
#include <time.h>

#include <csignal>

#include "engine/device/application.h"
#include "engine/device/system_info.h"
#include "engine/draw/screen.h"
#include "engine/draw/surface.h"
#include "engine/draw/window_event.h"
#include "engine/engine.h"
#include "engine/files/preferences.h"
#include "engine/sound/speakers.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

// Engine::Part() finds objects by their type, so the signal needs a type of its own.
struct WindowState {
    Signal<const WindowEvent&> events;
    SDL_Window* window = nullptr;  // null: there is no window
};

double Seconds(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}
// Returns seconds, including the time during which the device was asleep.
double SecondsSinceBoot() {
    return Seconds(CLOCK_BOOTTIME);
}

class Window {
  public:
    explicit Window(const WindowOptions& options)
        : options_(options), fittedHeight_(options.height) {
        window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED,
                                   SDL_WINDOWPOS_CENTERED, options.width, options.height,
                                   SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!window_) return;
        Engine::Part<WindowState>().window = window_;
        // Without a graphics card, OpenGL is not even tried, because the driver that emulates it
        // would stay loaded, with 60 MB and a thread for each processor core.
        if (SystemInfo::HasGraphicsCard()) renderer_ = SDL_CreateRenderer(window_, -1, 0);
        if (!renderer_ || IsOpenGLEmulated()) {
            SDL_DestroyRenderer(renderer_);
            renderer_ = SDL_CreateRenderer(window_, -1, SDL_RENDERER_SOFTWARE);
            // Wayland needs OpenGL.
            if (!renderer_) renderer_ = SDL_CreateRenderer(window_, -1, 0);
        }
        FitOnScreen(true);
        if (renderer_) UpdateSize();
    }
    ~Window() {
        if (texture_) SDL_DestroyTexture(texture_);
        if (renderer_) SDL_DestroyRenderer(renderer_);
        if (window_) SDL_DestroyWindow(window_);
        Engine::Part<WindowState>().window = nullptr;
    }
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    bool IsOpen() const { return renderer_ != nullptr; }
    bool IsHidden() const {
        return (SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0;
    }

    // Wayland only chooses the screen when the window shows its first frame. Fits the window again
    // if this is another screen than before, unless the player has resized the window.
    //
    // At the border of two screens, the window can enter the lower screen, shrink, and thereby
    // leave this screen again. If it grew now, it would flicker. So it only grows if it has kept
    // its size for a while, because then the player has moved it.
    void FollowScreen() {
        constexpr int Pause = 30;  // frames
        ++framesSinceFollowing_;
        if (SDL_GetWindowDisplayIndex(window_) == screen_) return;
        if (std::string_view(SDL_GetCurrentVideoDriver()) != "wayland") return;
        FitOnScreen(std::exchange(framesSinceFollowing_, 0) > Pause);
    }

    // The game fills a window with the shape of an upright phone or tablet. In other windows it
    // uses the largest part with such a shape.
    void UpdateSize() {
        int width = 0, height = 0;
        SDL_GetRendererOutputSize(renderer_, &width, &height);
        if (width <= 0 || height <= 0) return;  // minimized
        outputSize_ = {static_cast<float>(width), static_cast<float>(height)};
        constexpr float Slimmest = 9 / 22.0f, Widest = 3 / 4.0f;
        const float shape = std::clamp(outputSize_.x / outputSize_.y, Slimmest, Widest);
        gameArea_.w = std::min(width, static_cast<int>(std::round(outputSize_.y * shape)));
        gameArea_.h = std::min(height, static_cast<int>(std::round(outputSize_.x / shape)));
        gameArea_.x = (width - gameArea_.w) / 2;
        gameArea_.y = (height - gameArea_.h) / 2;
        Screen::SetSize(gameArea_.w, gameArea_.h);
    }
    // Returns the size in mouse coordinates, which are not pixels on high-DPI screens.
    Vector2 Size() const {
        int width = 0, height = 0;
        SDL_GetWindowSize(window_, &width, &height);
        return {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
    }
    // Converts a position in the window to screen pixels. (0, 0) is the top left corner of the
    // window, (1, 1) the bottom right one.
    Vector2 ToScreen(Vector2 share) const {
        return {share.x * outputSize_.x - static_cast<float>(gameArea_.x),
                static_cast<float>(gameArea_.y + gameArea_.h) - share.y * outputSize_.y};
    }

    // Lets the input method show its suggestions beside the caret. SDL expects mouse coordinates.
    void PlaceInputMethod(const Rect& caret) {
        const Vector2 unit{Size().x / outputSize_.x, Size().y / outputSize_.y};
        const auto toInt = [](float value) { return static_cast<int>(std::lround(value)); };
        const float left = static_cast<float>(gameArea_.x) + caret.x;
        const float top = static_cast<float>(gameArea_.y + gameArea_.h) - caret.Top();
        const SDL_Rect place{toInt(left * unit.x), toInt(top * unit.y), toInt(caret.width * unit.x),
                             toInt(caret.height * unit.y)};
        if (SDL_RectEquals(&place, &inputPlace_)) return;
        inputPlace_ = place;
        SDL_SetTextInputRect(&place);
    }

    void Show(const Texture& frame) {
        if (frame.width != width_ || frame.height != height_) {
            if (texture_) SDL_DestroyTexture(texture_);
            texture_ = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ABGR8888,
                                         SDL_TEXTUREACCESS_STREAMING, frame.width, frame.height);
            width_ = frame.width;
            height_ = frame.height;
        }
        SDL_UpdateTexture(texture_, nullptr, frame.pixels.data(), frame.width * 4);
        // Shows the frame. With VSync, each SDL_RenderPresent() waits for one refresh of the
        // screen, so the frame is shown for VSyncCount() refreshes.
        for (int times = std::max(Clock::VSyncCount(), 1); times > 0; --times) {
            SDL_RenderClear(renderer_);
            SDL_RenderCopy(renderer_, texture_, nullptr, &gameArea_);
            SDL_RenderPresent(renderer_);
        }
    }

    void WaitForRefresh(bool wait) {
        if (wait != isVSyncOn_) SDL_RenderSetVSync(renderer_, wait);
        isVSyncOn_ = wait;
    }

  private:
    // Returns whether OpenGL runs on the processor, because the graphics card has no driver for it.
    // Then it needs eight times as long to show a frame as SDL's software renderer.
    static bool IsOpenGLEmulated() {
        constexpr unsigned Renderer = 0x1F01;  // GL_RENDERER
        using GetString = const char* (*)(unsigned);
        const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
        const char* const name = getString ? getString(Renderer) : nullptr;
        return name && std::string_view(name).starts_with("llvmpipe");
    }

    // Places the window and its title bar in the middle between the desktop's panels. If there is
    // too little room, makes the window smaller and keeps its aspect ratio. On high-DPI screens,
    // makes it larger, because X11 does not scale windows.
    void FitOnScreen(bool canGrow) {
        constexpr int HighDPI = 1440;  // pixels; on higher screens, the window is larger
        // These events contain the size of the title bar, and the size of the window if a tiling
        // window manager has chosen another one.
        SDL_PumpEvents();
        screen_ = SDL_GetWindowDisplayIndex(window_);
        if (Size().y != static_cast<float>(fittedHeight_)) return;
        int top = 0, bottom = 0;
        // Wayland reports the height of neither the title bar nor the desktop's panels.
        if (SDL_GetWindowBordersSize(window_, &top, nullptr, &bottom, nullptr) != 0) top = 70;
        SDL_Rect usable;
        if (SDL_GetDisplayUsableBounds(screen_, &usable) != 0) return;
        const int room = usable.h - top - bottom;
        const int height = std::min(room, options_.height * std::max(room, HighDPI) / HighDPI);
        fittedHeight_ = canGrow ? height : std::min(height, fittedHeight_);
        SDL_SetWindowSize(window_, options_.width * fittedHeight_ / options_.height, fittedHeight_);
        SDL_SetWindowPosition(window_, SDL_WINDOWPOS_CENTERED_DISPLAY(screen_),
                              usable.y + top + (room - fittedHeight_) / 2);
    }

    const WindowOptions options_;
    int fittedHeight_;                 // the height that FitOnScreen() has chosen
    int screen_ = 0;                   // the number of the screen for which it was chosen
    int framesSinceFollowing_ = 1000;  // since FollowScreen() has last found another screen
    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    SDL_Texture* texture_ = nullptr;
    int width_ = 0, height_ = 0;
    Vector2 outputSize_;
    SDL_Rect gameArea_{};
    SDL_Rect inputPlace_{};
    bool isVSyncOn_ = false;
};

// Converts SDL events to window events.
class EventReader {
  public:
    EventReader(const Window& window, Speakers& speakers) : window_(window), speakers_(speakers) {}

    void WaitForOne() {
        SDL_Event event;
        if (SDL_WaitEvent(&event)) Read(event);
    }

    // Reads each event as soon as it arrives, because SDL gives an event the time at which it is
    // read.
    void ReadUntil(double time) {
        constexpr double Margin = 0.001;  // seconds by which SDL may wait too long
        for (SDL_Event event;;) {
            const double rest = std::max(time - SecondsSinceBoot() - Margin, 0.0);
            if (SDL_WaitEventTimeout(&event, static_cast<int>(rest * 1000)))
                Read(event);
            else if (SecondsSinceBoot() < time)
                SDL_Delay(0);
            else
                return;
        }
    }

  private:
    void Read(const SDL_Event& event) {
        using Kind = WindowEvent::Kind;
        time_ = event.common.timestamp * 0.001;
        const auto mouse = [&](Kind kind, int x, int y) {
            const Vector2 size = window_.Size();
            Send({kind, false, 0,
                  window_.ToScreen(
                      {static_cast<float>(x) / size.x, static_cast<float>(y) / size.y})});
        };
        const auto touch = [&](Kind kind) {
            const SDL_TouchFingerEvent& finger = event.tfinger;
            Send({kind, true, PointerId(finger.fingerId, kind == Kind::Up),
                  window_.ToScreen({finger.x, finger.y})});
        };
        const auto key = [&](Kind kind) { Send({kind, false, 0, {}, NameOf(event.key.keysym)}); };
        const bool followsShortcut = std::exchange(wasShortcut_, false);
        switch (event.type) {
            case SDL_QUIT:
                return Application::Quit();
            case SDL_MOUSEMOTION:
                return mouse(Kind::Move, event.motion.x, event.motion.y);
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    mouse(event.type == SDL_MOUSEBUTTONDOWN ? Kind::Down : Kind::Up, event.button.x,
                          event.button.y);
                return;
            case SDL_MOUSEWHEEL:
                return Send({Kind::Wheel, false, 0, {event.wheel.preciseX, event.wheel.preciseY}});
            case SDL_FINGERDOWN:
                return touch(Kind::Down);
            case SDL_FINGERMOTION:
                return touch(Kind::Move);
            case SDL_FINGERUP:
                return touch(Kind::Up);
            case SDL_KEYDOWN:
                wasShortcut_ = IsShortcut(event.key.keysym);
                return key(Kind::KeyDown);
            case SDL_KEYUP:
                return key(Kind::KeyUp);
            case SDL_TEXTINPUT:
                if (!followsShortcut) Send({Kind::Text, false, 0, {}, event.text.text});
                return;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Send({Kind::FocusGained});
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Send({Kind::FocusLost});
                [[fallthrough]];
            default:
                speakers_.OnEvent(event);
        }
    }

    // Returns the name of a key in the player's keyboard layout. Shortcuts must work in all
    // layouts: if no key types the character that this key has in the US layout, returns that
    // character. In a Russian layout, М is V. Keys that type nothing keep their name, such as a
    // Caps Lock key that the player uses as Escape.
    static std::string NameOf(const SDL_Keysym& key) {
        const bool typesCharacter = key.sym > SDLK_SPACE && !(key.sym & SDLK_SCANCODE_MASK);
        const char* const us = SDL_GetScancodeName(key.scancode);
        const bool isMissing =
            *us && SDL_GetScancodeFromKey(SDL_GetKeyFromName(us)) == SDL_SCANCODE_UNKNOWN;
        return typesCharacter && isMissing ? us : SDL_GetKeyName(key.sym);
    }
    // Returns whether the key is pressed together with Ctrl or GUI. If the layout is not Latin, SDL
    // still sends the key's character as text. With Alt, the character can be intended.
    static bool IsShortcut(const SDL_Keysym& key) {
        const bool isModifier =
            key.scancode >= SDL_SCANCODE_LCTRL && key.scancode <= SDL_SCANCODE_RGUI;
        return !isModifier && (key.mod & (KMOD_CTRL | KMOD_GUI)) && !(key.mod & KMOD_ALT);
    }

    void Send(WindowEvent event) const {
        event.time = time_;
        WindowEvents().Call(event);
    }

    int PointerId(SDL_FingerID id, bool up) {
        auto found = std::find(touches_.begin(), touches_.end(), id);
        if (found == touches_.end()) found = std::find(touches_.begin(), touches_.end(), Free);
        if (found == touches_.end()) found = touches_.insert(found, Free);
        *found = up ? Free : id;
        return static_cast<int>(found - touches_.begin());
    }

    static constexpr SDL_FingerID Free = -1;
    const Window& window_;
    Speakers& speakers_;
    std::vector<SDL_FingerID> touches_;
    bool wasShortcut_ = false;  // whether the previous event was the press of a shortcut
    double time_ = 0;           // when the current event happened, in seconds
};

// The system sends this signal when a stopped program continues. While it is blocked, it waits
// until Interruptions reads it. It is blocked before there are other threads, because each of them
// could otherwise receive it.
const sigset_t continueSignal = [] {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGCONT);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}();

// Finds out whether the program did not run for a while, because the device slept or the user
// stopped the program, for example with Ctrl+Z. A slow frame is no such interruption.
class Interruptions {
  public:
    // Returns whether there was an interruption since the last call.
    bool TakeNew() {
        constexpr double ShortestSleep = 0.1;  // the clocks are not read at the same moment
        constexpr timespec NoWaiting{};
        const double before = std::exchange(asleep_, SecondsAsleep());
        const bool wasStopped = sigtimedwait(&continueSignal, nullptr, &NoWaiting) == SIGCONT;
        return wasStopped || asleep_ - before > ShortestSleep;
    }

  private:
    static double SecondsAsleep() { return SecondsSinceBoot() - Seconds(CLOCK_MONOTONIC); }

    double asleep_ = SecondsAsleep();
};

struct VideoSystem {
    VideoSystem() {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // touches send no additional mouse events
        // A click from another window also presses the button under it. SDL would only use it to
        // activate the window.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        // Otherwise, SDL's software renderer would use OpenGL to copy frames to the window.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        // The screen may lock while the player is away. Otherwise, SDL would keep it on.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        ready = SDL_Init(SDL_INIT_VIDEO) == 0 && HasDisplay();
    }
    ~VideoSystem() { SDL_Quit(); }

    // Returns false if there is no display, so that SDL only draws to memory. If the user has
    // chosen this with SDL_VIDEODRIVER, returns true.
    static bool HasDisplay() {
        return std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen" ||
               std::getenv("SDL_VIDEODRIVER");
    }

    bool ready = false;
};

}  // namespace

std::string RunInWindow(const WindowOptions& options) {
    const VideoSystem video;
    if (!video.ready) return "there is no display to open a window on";
    Window window(options);
    if (!window.IsOpen()) return fmt::format("the window does not open ({})", SDL_GetError());
    Speakers speakers;

    EventReader reader(window, speakers);
    const CancellationSource showing;
    During(Phase::Draw).Add(showing.GetLife(), [&] { window.Show(Screen::Draw()); });
    Interruptions interruptions;
    double last = SecondsSinceBoot();
    while (!Application::IsQuitting()) {
        const int refreshes = Clock::VSyncCount(), rate = Clock::TargetFrameRate();
        window.WaitForRefresh(refreshes > 0);
        reader.ReadUntil(refreshes == 0 && rate > 0 ? last + 1.0 / rate : last);
        window.FollowScreen();
        window.UpdateSize();
        // A hidden game is paused, like an app in the background of a phone.
        const bool wasHidden = window.IsHidden();
        if (wasHidden) {
            Preferences::Save();  // the system may end a hidden app
            speakers.SetPaused(true);
            while (window.IsHidden() && !Application::IsQuitting()) reader.WaitForOne();
            speakers.SetPaused(false);
        }

        // The longest time by which a slow frame advances the game, in seconds.
        constexpr double LongestStep = 1.0 / 3;
        const double now = SecondsSinceBoot(), passed = now - last;
        // After a pause, the game continues exactly where it was.
        const bool wasPaused = interruptions.TakeNew() || wasHidden;
        const double step = wasPaused ? 0 : std::min(passed, LongestStep);
        Step(step, passed - step);
        window.PlaceInputMethod(Screen::CaretArea());
        last = now;
    }
    return {};
}

void SetWindowIcon(const Texture& image) {
    SDL_Window* const window = Engine::Part<WindowState>().window;
    if (!window) return;
    // Desktops distort an icon that is not square, so the image is placed in the middle of a
    // square.
    constexpr int Size = 128;
    const int longest = std::max(image.width, image.height);
    const int width = image.width * Size / longest, height = image.height * Size / longest;
    const Vector2 corner{static_cast<float>(image.width), static_cast<float>(image.height)};
    const auto scaled = image.Stretched({{}, corner, width, height});
    Texture icon(Size, Size);
    for (int y = 0; y < height; ++y)
        std::copy_n(&scaled->pixels[y * width], width,
                    &icon.pixels[(y + (Size - height) / 2) * Size + (Size - width) / 2]);
    SDL_SetWindowIcon(window, ToSurface(icon).get());
}

Signal<const WindowEvent&>& WindowEvents() {
    return Engine::Part<WindowState>().events;
}

}  // namespace engine
