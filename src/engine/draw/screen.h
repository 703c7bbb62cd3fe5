// The screen. Its frame shows what the enabled cameras see, with the overlay on top. The frame is
// only drawn when Draw() is called, as a window does in each frame.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

class Screen {
  public:
    static int Width();
    static int Height();
    // Sets the size in pixels. The window calls this when its own size changes.
    static void SetSize(int width, int height);
    static Vector2 Size() { return {float(Width()), float(Height())}; }
    // Return and set the part of the screen that no notch or rounded corner covers. After setting
    // an empty area, this is the whole screen.
    static Rect SafeArea();
    static void SetSafeArea(const Rect& area);
    // Return and set the place of the text caret, in pixels. Input methods, with which players type
    // Chinese, show their suggestions beside it.
    static Rect CaretArea();
    static void SetCaretArea(const Rect& area);

    // Returns the signal for drawing on top of what the cameras see. Listeners, such as the
    // canvases of the UI, add to its batch. Later listeners draw over earlier ones.
    static Signal<Batch&>& Overlay();

    // Draws and returns the current frame.
    static const Texture& Draw();
    // Makes Draw() return the previous frame until `isChanging` has returned false twice in a row,
    // but for at most 0.15 s. Call this when a page opens or closes. Otherwise, the player would
    // see for some frames what is behind the page, while the next one is still loading.
    static void KeepFrameWhile(std::function<bool()> isChanging);
    static bool SaveFrame(const std::string& path);
};

}  // namespace engine
