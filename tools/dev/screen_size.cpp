/*
 * Parses a size, applies it to the screen and gives tall screens a smaller safe area.
 */
#include "screen_size.h"

#include "engine/draw/screen.h"
#include "options.h"

bool dev::SetScreen(const std::string& size) {
    const std::size_t cross = size.find('x');
    int width = 0, height = 0;
    if (cross == size.npos || !dev::ReadNumber(size.substr(0, cross), width) ||
        !dev::ReadNumber(size.substr(cross + 1), height) || width < 100 || height < 100)
        return false;
    engine::Screen::SetSize(width, height);
    // At 540x1200, the area starts at 24 and is about 1132 high, which leaves 44 at the other end.
    if (height > 2 * width)
        engine::Screen::SetSafeArea(
            {0, height / 50.0f, float(width), height * (1 - 1 / 50.0f - 1 / 27.0f)});
    return true;
}
