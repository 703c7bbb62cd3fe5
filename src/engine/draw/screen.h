// The screen. Its picture comes from the live cameras with the overlay on top, whether a window
// shows it or nobody does: without a window nothing is drawn until somebody asks for the picture.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

class Screen {
  public:
    static int Width();
    static int Height();
    static void SetSize(int width, int height);  // a window sets it by itself
    static Vector2 Size() { return {float(Width()), float(Height())}; }
    // Without the parts that a notch or the like covers. Empty stands for the whole screen.
    static Rect SafeArea();
    static void SetSafeArea(const Rect& area);

    // Whoever draws over the worlds (canvases) adds to this batch; those who came first lie below.
    static Signal<Batch&>& Overlay();

    // How everything looks now.
    static const Texture& Draw();
    static bool SaveFrame(const std::string& path);
};

}  // namespace engine
