// Draws a surface with a hole. Guides use it to darken everything except one button. The material's
// values define the hole, in units of the node:
//
//   _Center, _Slider                      a circle and its radius
//   _Center, _SliderX, _SliderY, _Corner  a rectangle: half its width and height, and the radius of
//                                         its corners
//   _MinX, _MinY, _MaxX, _MaxY            a rectangle in fractions of the surface, 0 to 1
#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/material.h"

namespace engine {

bool HasHole(const Material& material);
void AddWithHole(Batch& mesh, const Rect& rect, const Material& material, Color color);

}  // namespace engine
