// Rounds positions of texts and images to whole pixels.
#pragma once

#include <cmath>

namespace engine {

// Returns the nearest whole pixel. Many centred texts lie exactly between two pixels. These are
// rounded up even if rounding errors have made their position slightly smaller, so that they look
// the same with all compilers and processors.
inline float WholePixel(float position) {
    constexpr float MaxError = 1 / 64.0f;
    return std::floor(position + 0.5f + MaxError);
}

}  // namespace engine
