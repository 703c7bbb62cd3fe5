// Soft shadows of rectangles with round corners. Each is computed once per size and cached.
#pragma once

#include "engine/draw/texture.h"

namespace engine {

// Returns a white sprite that extends `soft` pixels beyond the rectangle on each side. Large
// rectangles share a smaller sprite, because its middle stretches.
const Sprite& SoftShadow(Vector2 size, float radius, float soft);

}  // namespace engine
