/*
 * Builds the picture of a frame. Screen::Draw() first collects the overlay, then lets the cameras
 * paint the world into their own textures or the shared frame, and finally draws the overlay on
 * top. The frame, the areas and the reused batches live in one ScreenState. After
 * KeepFrameWhile(), Draw() may return the previous frame untouched for a short while.
 */
#include "engine/draw/screen.h"

#include "engine/draw/draw_lists.h"
#include "engine/draw/font.h"
#include "engine/draw/picture.h"
#include "engine/draw/raster.h"
#include "engine/draw/world_painter.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

struct ScreenState {
    Texture frame{540, 960};
    Rect safeArea{}, caretArea{};
    Signal<Batch&> overlay;
    // These objects are kept between frames to reuse their memory.
    WorldPainter painter;
    Batch batch, overlayBatch;

    // See KeepFrameWhile(). Frames are counted by Clock::FrameCount().
    std::function<bool()> isChanging;  // null: nothing is kept
    // The frame in which Draw() last ran, and the last frame in which the old picture may still be
    // returned.
    std::int64_t shownFrame = -1, lastKeptFrame = -1;
    double keepUntil = 0;  // in seconds of Clock::UnscaledTime()

    static ScreenState& Get() { return Engine::Part<ScreenState>(); }
};

// A camera without a list of layers shows all of them.
bool Shows(const Camera& camera, const Drawable& drawable) {
    return camera.layers.empty() || std::find(camera.layers.begin(), camera.layers.end(),
                                              drawable.layer) != camera.layers.end();
}

// The sky fades from the background colour at the top to the horizon's colour. The horizon is in
// the middle of the screen if the camera looks straight ahead.
void AddSky(Batch& batch, const Camera& camera) {
    const CameraView view = camera.View();
    const Vector2 size = camera.TargetSize();
    // How steeply the camera looks up or down. The lower limit of 0.1 avoids a division by zero
    // when it looks straight up or down. With forward = (0, -0.6, 0.8), level is -0.75, so at 400
    // pixels per unit the horizon lies 300 pixels above the middle.
    const float level =
        view.forward.y / std::max(0.1f, Length(Vector2(view.forward.x, view.forward.z)));
    const float horizon = std::clamp(view.middle.y - level * view.pixelsPerUnit, 0.0f, size.y);
    const auto band = [&](float bottom, float top, Color low, Color high) {
        batch.Quad(nullptr, {{{0, bottom}, low, {}},
                             {{0, top}, high, {}},
                             {{size.x, top}, high, {}},
                             {{size.x, bottom}, low, {}}});
    };
    band(0, horizon, camera.horizon, camera.horizon);
    band(horizon, size.y, camera.horizon, camera.background);
}

void DrawWorld(const Camera& camera, Texture& target) {
    ScreenState& screen = ScreenState::Get();
    const DrawLists& lists = DrawLists::Get();
    screen.batch.Clear();
    Raster raster(target);
    // The sky goes into the batch before the world, so that it lies behind it. With
    // ClearFlags::Nothing, the target keeps its pixels and the world is drawn over them.
    if (camera.clearFlags == ClearFlags::Sky) AddSky(screen.batch, camera);
    if (camera.clearFlags == ClearFlags::Color) raster.Clear(camera.background);

    screen.painter.Begin(camera.View(), lists.lights);
    for (Drawable* drawable : lists.drawables)
        if (Shows(camera, *drawable))
            CallAndLogErrors("Draw", drawable->Type().name,
                             [&] { screen.painter.Draw(*drawable); });
    screen.painter.Finish(screen.batch);
    raster.Draw(screen.batch);
}

}  // namespace

int Screen::Width() {
    return ScreenState::Get().frame.width;
}
int Screen::Height() {
    return ScreenState::Get().frame.height;
}
void Screen::SetSize(int width, int height) {
    Texture& frame = ScreenState::Get().frame;
    if (width == frame.width && height == frame.height) return;
    frame.width = std::max(width, 1);
    frame.height = std::max(height, 1);
    frame.pixels.assign(frame.width * frame.height, 0);
    ScreenState::Get().shownFrame = -1;  // the new frame is black: don't keep it
}

Rect Screen::SafeArea() {
    // An empty rectangle means that no area was set, and the whole screen counts as safe.
    const Rect& area = ScreenState::Get().safeArea;
    return area == Rect() ? Rect{0, 0, Size().x, Size().y} : area;
}
void Screen::SetSafeArea(const Rect& area) {
    ScreenState::Get().safeArea = area;
}

Rect Screen::CaretArea() {
    return ScreenState::Get().caretArea;
}
void Screen::SetCaretArea(const Rect& area) {
    ScreenState::Get().caretArea = area;
}

Signal<Batch&>& Screen::Overlay() {
    return ScreenState::Get().overlay;
}

void Screen::KeepFrameWhile(std::function<bool()> isChanging) {
    constexpr double Longest = 0.15;  // seconds
    ScreenState& screen = ScreenState::Get();
    // Only the first call sets the deadline; repeated calls don't extend it. After calls at 10.0 s
    // and 10.1 s, the frame is still kept no longer than until 10.15 s.
    if (!screen.isChanging) screen.keepUntil = Clock::UnscaledTime() + Longest;
    screen.isChanging = std::move(isChanging);
    screen.lastKeptFrame = Clock::FrameCount();
}

const Texture& Screen::Draw() {
    ScreenState& screen = ScreenState::Get();
    const std::int64_t now = Clock::FrameCount(), shown = std::exchange(screen.shownFrame, now);
    // One more frame is kept after the change ends. If isChanging() is last true in frame 7,
    // lastKeptFrame becomes 8, so frame 8 still returns the old picture and frame 9 is drawn anew.
    if (screen.isChanging && screen.isChanging()) screen.lastKeptFrame = now + 1;
    // Tools don't draw each frame. An older frame may show another page, so it is not kept.
    if (screen.isChanging && now <= screen.lastKeptFrame && now <= shown + 1 &&
        Clock::UnscaledTime() < screen.keepUntil)
        return screen.frame;
    // Ends the keeping, so that the next KeepFrameWhile() starts a new deadline.
    screen.isChanging = nullptr;

    Texture::ReleaseUnusedCopies();
    Font::Default()->ReleaseMemory();
    screen.overlayBatch.Clear();
    CallAndLogErrors("Draw", "overlay", [&] { screen.overlay.Call(screen.overlayBatch); });

    // A copy, because cameras are removed and sorted below while the shared list must keep its
    // content and order.
    std::vector<Camera*> cameras = DrawLists::Get().cameras;
    if (screen.overlayBatch.Hides(Size()))  // the overlay covers the whole world
        std::erase_if(cameras, [](const Camera* camera) { return !camera->targetTexture; });
    // Cameras that draw to textures come first, because others may show these textures.
    std::stable_sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        const bool aTexture = a->targetTexture != nullptr, bTexture = b->targetTexture != nullptr;
        // Cameras with the same target kind and depth stay in the order of the list, because the
        // sort is stable.
        return aTexture != bTexture ? aTexture : a->depth < b->depth;
    });
    const auto first = std::find_if(cameras.begin(), cameras.end(),
                                    [](const Camera* camera) { return !camera->targetTexture; });
    // The first camera on the screen is the one that has to clear the frame. If there is none, or
    // it clears nothing, the previous picture would show through, so the frame is made black here.
    if (first == cameras.end() || (*first)->clearFlags == ClearFlags::Nothing)
        Raster(screen.frame).Clear({0, 0, 0, 1});
    for (const Camera* camera : cameras)
        if (!camera->targetTexture || Exists(camera->targetTexture))
            DrawWorld(*camera, camera->targetTexture ? *camera->targetTexture : screen.frame);

    Raster(screen.frame).Draw(screen.overlayBatch);
    return screen.frame;
}

bool Screen::SaveFrame(const std::string& path) {
    // This is a full Draw(): it counts as drawing the current frame, and while a frame is being
    // kept, the kept picture is saved.
    return SavePicture(Draw(), path);
}

}  // namespace engine
