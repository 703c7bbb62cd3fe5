// Shapes with smooth edges: each gets a rim, one pixel wide, that fades out. Only pictures have
// hard ones.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

struct StrokePoint {
    Vector2 position;
    float width = 1;  // in pixels; below one the line becomes fainter instead of thinner
    Color color;
};

// The corners go around a shape without dents, either way.
void FillPolygon(Batch& batch, std::span<const Vector2> corners, Color color);
// The middle and the edge may differ: then the colour runs from one to the other.
void FillEllipse(Batch& batch, Vector2 center, Vector2 radius, Color middle, Color edge);
void FillRoundedRect(Batch& batch, const Rect& rect, float radius, Color color);
void StrokeLine(Batch& batch, std::span<const StrokePoint> points);

// A part of a texture, from 0 to 1; without one a plain surface.
void AddPicture(Batch& batch, const Texture* texture, const Rect& place, const Rect& uv,
                Color color);
// A whole one around its middle; without one a soft dot.
void AddDot(Batch& batch, const Texture* texture, Vector2 center, Vector2 radius, Color color);

// For shapes that mix their own colours: the rim along an outline, each of whose points has the
// colour with which it fades.
void FadeOut(Batch& batch, std::span<const Vertex> outline);

// How many corners make a circle of that radius look round.
int CircleCorners(float radius);

}  // namespace engine
