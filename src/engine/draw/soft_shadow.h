// Soft shadows of rectangles with round corners. They are cached, because they are slow to compute.
#pragma once

#include "engine/draw/texture.h"

namespace engine {

// Returns a white sprite that extends `soft` pixels beyond the rectangle on each side. Large
// rectangles share a smaller sprite, because its middle stretches. The caller must keep the
// reference while it draws the sprite: when there are many shadows, all others are released.
AssetRef<Sprite> SoftShadow(Vector2 size, float radius, float soft);

}  // namespace engine
