// A surface with a hole, as guides darken everything but one button. A material says where it is,
// in the units of the node that has it:
//
//   _Center, and _Slider, the radius of a circle, or _SliderX and _SliderY, half a rectangle's
//   size, whose corners may be round: _Corner
//
//   _MinX, _MinY, _MaxX, _MaxY: a rectangle as parts of the whole surface, 0 to 1
#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/material.h"

namespace engine {

bool HasHole(const Material& material);
void AddWithHole(Batch& mesh, const Rect& place, const Material& material, Color color);

}  // namespace engine
