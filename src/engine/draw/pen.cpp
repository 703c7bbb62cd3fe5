/*
 * Turns shapes into triangles for a batch and gives them smooth edges. Filled shapes are drawn as
 * solid triangles first, then FadeOut() adds a rim, one pixel wide, that ends transparent.
 * StrokeLine() builds its rim itself, as lanes along the line. Both place their corners with
 * Miter(). FadeOut() and StrokeLine() share one scratch buffer per thread, so neither may run
 * while the other is still filling it.
 */
#include "engine/draw/pen.h"

namespace engine {
namespace {

// Turns the vector by a quarter to the right, with y pointing up: (1, 0) becomes (0, -1).
Vector2 Perpendicular(Vector2 a) {
    return {a.y, -a.x};
}
// Returns the direction with length 1, or zero if the length is only a rounding error.
Vector2 Unit(Vector2 a) {
    const float length = Length(a);
    return length > 1e-3f ? a * (1 / length) : Vector2();
}

// Returns how far the corner between two edges moves when both edges move outwards by 1. The
// distance is limited at sharp corners. Edges without length are ignored.
Vector2 Miter(Vector2 normal, Vector2 next) {
    if (normal == Vector2()) return next;
    if (next == Vector2()) return normal;
    // Both normals have length 1. For (1, 0) and (0, 1) the sum is (1, 1) and its square 2, so the
    // corner moves by (1, 1), exactly 1 away from both edges.
    const Vector2 sum = normal + next;
    const float square = Dot(sum, sum);
    // The line almost turns back on itself here, and the sum is too short to give a usable
    // direction.
    if (square < 0.25f) return next;
    // The limit takes effect when the direction turns by more than 120 degrees. A corner never
    // moves further than 2.
    return sum * std::min(2 / square, 2.0f);
}

Vertex Faded(Vertex vertex) {
    vertex.color.a = 0;
    return vertex;
}

// Buffers that are kept between calls to reuse their memory, because each frame draws thousands of
// shapes.
struct Scratch {
    std::vector<Vertex> vertices;
    std::vector<int> indexes;

    Scratch& Empty() {
        vertices.clear();
        indexes.clear();
        return *this;
    }
    // Adds two triangles that share the diagonal from a to c, so the corners must be given in
    // order around the shape.
    void Quad(int a, int b, int c, int d) { indexes.insert(indexes.end(), {a, b, c, a, c, d}); }
};
thread_local Scratch shared;

}  // namespace

int CircleCorners(float radius) {
    // The gap between a circle and its polygon is about 5 * radius / corners². With the square
    // root it stays near 0.2 pixels as the radius grows, until the limit of 64 is reached. A
    // radius of 16 gives 20 corners.
    return std::clamp(static_cast<int>(5 * std::sqrt(std::max(radius, 1.0f))), 6, 64);
}

void FadeOut(Batch& batch, std::span<const Vertex> outline) {
    const int count = static_cast<int>(outline.size());
    if (count < 3) return;
    float area = 0;
    for (int i = 0; i < count; ++i) {
        const Vector2 a = outline[i].position, b = outline[(i + 1) % count].position;
        // The sum is twice the signed area: positive if the outline runs counterclockwise with y
        // up. Perpendicular() points outwards in that case, and has to be reversed in the other.
        area += a.x * b.y - b.x * a.y;
    }
    const float outwards = area > 0 ? 1 : -1;

    Scratch& scratch = shared.Empty();
    const auto normal = [&](int i) {
        return Perpendicular(
                   Unit(outline[(i + 1) % count].position - outline[i % count].position)) *
               outwards;
    };
    // The outline is closed, so the edge before the first point is the one from the last point
    // back to it.
    Vector2 before = normal(count - 1);
    for (int i = 0; i < count; ++i) {
        const Vector2 after = normal(i);
        Vertex outside = Faded(outline[i]);
        outside.position = outside.position + Miter(before, after);
        scratch.vertices.insert(scratch.vertices.end(), {outline[i], outside});
        // Point i has two vertices: 2 * i on the outline and 2 * i + 1 outside. The modulo
        // connects the last pair to the first.
        const int here = 2 * i, next = 2 * ((i + 1) % count);
        scratch.Quad(here, here + 1, next + 1, next);
        // Repeated points make edges without length. Skipping them keeps the last real edge for
        // the next corner.
        if (after != Vector2()) before = after;
    }
    batch.Triangles(nullptr, scratch.vertices, scratch.indexes);
}

void FillPolygon(Batch& batch, std::span<const Vector2> corners, Color color) {
    if (corners.size() < 3) return;
    // These are not the scratch buffers, because FadeOut() empties those while it reads the
    // outline.
    std::vector<Vertex> outline;
    std::vector<int> indexes;
    outline.reserve(corners.size());
    indexes.reserve(3 * corners.size());
    for (const Vector2 corner : corners) outline.push_back({corner, color, {}});
    // All triangles start at corner 0, which works only for convex shapes. Five corners give (0,
    // 1, 2), (0, 2, 3) and (0, 3, 4).
    for (int i = 2; i < static_cast<int>(corners.size()); ++i)
        indexes.insert(indexes.end(), {0, i - 1, i});
    batch.Triangles(nullptr, outline, indexes);
    FadeOut(batch, outline);
}

void FillEllipse(Batch& batch, Vector2 center, Vector2 radius, Color middle, Color edge) {
    const int count = CircleCorners(std::max(radius.x, radius.y));
    std::vector<Vertex> vertices;
    std::vector<int> indexes;
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(count);
        vertices.push_back({center + radius * Vector2(std::cos(angle), std::sin(angle)), edge, {}});
        // The index count refers to the middle, which is added after the loop, behind the points
        // of the edge.
        indexes.insert(indexes.end(), {count, i, (i + 1) % count});
    }
    vertices.push_back({center, middle, {}});
    batch.Triangles(nullptr, vertices, indexes);
    // FadeOut() expects only the outline, without the middle. A transparent edge needs no rim.
    vertices.pop_back();
    if (edge.a > 0) FadeOut(batch, vertices);
}

void FillRoundedRect(Batch& batch, const Rect& rect, float radius, Color color) {
    // Keeps opposite arcs from overlapping. A rectangle of 100 x 20 with radius 30 gets radius 10,
    // so its short sides become half circles.
    radius = std::min({radius, rect.width / 2, rect.height / 2});
    const int perCorner = std::max(CircleCorners(radius) / 4, 2);
    std::vector<Vector2> corners;
    // The corners run counterclockwise from the top right, each covering a quarter turn: corner 1
    // goes from 90 to 180 degrees.
    for (int corner = 0; corner < 4; ++corner) {
        const bool left = corner == 1 || corner == 2, low = corner >= 2;
        const Vector2 center{left ? rect.x + radius : rect.Right() - radius,
                             low ? rect.y + radius : rect.Top() - radius};
        // Both ends of each arc are included, so the straight sides arise between the arcs. With
        // radius 0 the points of a corner coincide, which FadeOut() tolerates.
        for (int i = 0; i <= perCorner; ++i) {
            const float turn =
                static_cast<float>(corner) + static_cast<float>(i) / static_cast<float>(perCorner);
            const float angle = turn * Pi / 2;
            corners.push_back(center + Vector2(std::cos(angle), std::sin(angle)) * radius);
        }
    }
    FillPolygon(batch, corners, color);
}

void StrokeLine(Batch& batch, std::span<const StrokePoint> points) {
    const int count = static_cast<int>(points.size());
    if (count < 2) return;
    Scratch& scratch = shared.Empty();
    Vector2 before;
    for (int i = 0; i < count; ++i) {
        const StrokePoint& point = points[i];
        // The last point has no following edge and reuses the previous one, so the line ends
        // straight across.
        const Vector2 after =
            i + 1 < count ? Perpendicular(Unit(points[i + 1].position - point.position)) : before;
        const Vector2 across = Miter(before, after);
        if (after != Vector2()) before = after;
        Color color = point.color;
        // A width of 0.5 is drawn 1 pixel wide with half the opacity.
        if (point.width < 1) color.a *= point.width;
        const float half = std::max(point.width, 1.0f) / 2;
        // Each point of the line has four vertices across its width: transparent, opaque, opaque
        // and transparent. This gives both edges a smooth rim.
        const Vertex middle{point.position, color, {}};
        // A width of 3 gives the offsets -2, -1, 1 and 2: opaque up to 1, then fading out over one
        // pixel. For widths up to 1, both inner offsets are 0.
        for (float offset : {-half - 0.5f, 0.5f - half, half - 0.5f, half + 0.5f}) {
            Vertex vertex = std::abs(offset) > half ? Faded(middle) : middle;
            vertex.position = vertex.position + across * offset;
            scratch.vertices.push_back(vertex);
        }
        if (i == 0) continue;
        for (int lane = 0; lane < 3; ++lane) {
            const int here = 4 * i + lane;
            // Thin lines have no opaque middle.
            if (lane == 1 && std::max(point.width, points[i - 1].width) <= 1) continue;
            // Subtracting 4 gives the same place across the line at the previous point.
            scratch.Quad(here - 4, here - 3, here + 1, here);
        }
    }
    batch.Triangles(nullptr, scratch.vertices, scratch.indexes);
}

void AddPicture(Batch& batch, const Texture* texture, const Rect& rect, const Rect& uv,
                Color color) {
    // Each corner of the rectangle gets the matching corner of uv, so uv.y belongs to the side at
    // rect.y.
    batch.Quad(texture, {{{rect.x, rect.y}, color, {uv.x, uv.y}},
                         {{rect.x, rect.Top()}, color, {uv.x, uv.Top()}},
                         {{rect.Right(), rect.Top()}, color, {uv.Right(), uv.Top()}},
                         {{rect.Right(), rect.y}, color, {uv.Right(), uv.y}}});
}

void AddDot(Batch& batch, const Texture* texture, Vector2 center, Vector2 radius, Color color) {
    // The transparent edge makes the dot soft, and also makes FillEllipse() leave out the rim.
    if (!texture) return FillEllipse(batch, center, radius, color, color.WithAlpha(0));
    const Vector2 low = center - radius;
    AddPicture(batch, texture, {low.x, low.y, 2 * radius.x, 2 * radius.y}, {0, 0, 1, 1}, color);
}

}  // namespace engine
