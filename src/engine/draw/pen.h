// Functions that add shapes to a batch. Shapes get smooth edges: their outermost pixel fades out.
// Rectangles with a texture have no such edge.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

struct StrokePoint {
    Vector2 position;
    float width = 1;  // pixels; below 1 the line becomes fainter instead of thinner
    Color color;
};

// Fills a convex polygon, whose corners can be given clockwise or counterclockwise.
void FillPolygon(Batch& batch, std::span<const Vector2> corners, Color color);
// Fills an ellipse whose colour changes evenly from the middle to the edge.
void FillEllipse(Batch& batch, Vector2 center, Vector2 radius, Color middle, Color edge);
void FillRoundedRect(Batch& batch, const Rect& rect, float radius, Color color);
void StrokeLine(Batch& batch, std::span<const StrokePoint> points);

// Adds a rectangle that shows a part of a texture. uv ranges from 0 to 1. Without a texture, the
// rectangle has a plain colour.
void AddPicture(Batch& batch, const Texture* texture, const Rect& rect, const Rect& uv,
                Color color);
// Adds a whole texture around a center. Without a texture, this is a soft dot.
void AddDot(Batch& batch, const Texture* texture, Vector2 center, Vector2 radius, Color color);

// Adds only the smooth edge along an outline. The caller fills the shape itself, for example with
// several colours. At each point, the edge starts with the colour of that point.
void FadeOut(Batch& batch, std::span<const Vertex> outline);

// Returns how many corners a circle of this radius, in pixels, needs to look round.
int CircleCorners(float radius);

}  // namespace engine
