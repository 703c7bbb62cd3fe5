// The soft shadows of rectangles with round corners. Each is made once for its size and kept.
#pragma once

#include "engine/draw/texture.h"

namespace engine {

// A white picture that reaches `soft` pixels over the rectangle on each side; its middle stretches.
// For a larger rectangle it serves as well as for one of that size.
const Sprite& SoftShadow(Vector2 size, float radius, float soft);

}  // namespace engine
