/*
 * Turns shapes in world coordinates into screen triangles, sorted for one camera. Begin() stores
 * the view and the lights and empties the results of the previous pass. Draw() then sets the
 * sorting state of one drawable, whose shapes are moved into camera coordinates, cut or dropped at
 * the near plane, and projected. Their triangles go into a shared batch, and Add() records each
 * shape as a piece with a range of indexes. Finish() sorts these pieces, not single triangles, so
 * it must come last.
 */
#include "engine/draw/world_painter.h"

#include "engine/draw/drawable.h"
#include "engine/draw/light.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

constexpr float Ambient = 0.68f, Sunlight = 0.30f;
// Light from the direction of the camera. The outline of a body gets less of it, so that an arm is
// visible in front of a shirt of the same colour.
constexpr float Headlight = 0.08f;
// How much more the weaker channels of a colour lose in the shade. At 0, skin would turn grey.
constexpr float ShadeDepth = 2;

// Removes the part of a polygon that is behind the camera or closer to it than `near`.
void ClipNear(std::vector<Vector3>& corners, float near) {
    if (std::ranges::all_of(corners, [&](Vector3 corner) { return corner.z >= near; })) return;
    std::vector<Vector3> kept;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vector3 a = corners[i], b = corners[(i + 1) % corners.size()];
        if (a.z >= near) kept.push_back(a);
        // The edge crosses the plane, so a.z and b.z differ and the division is valid. With near =
        // 1, a.z = 3 and b.z = 0, the new corner is at -2 / -3, two thirds of the way to b.
        if ((a.z >= near) != (b.z >= near)) kept.push_back(Lerp(a, b, (near - a.z) / (b.z - a.z)));
    }
    corners = std::move(kept);
}

}  // namespace

void WorldPainter::Begin(const CameraView& view, std::span<Light* const> lights) {
    view_ = view;
    batch_.Clear();
    pieces_.clear();
    lights_.clear();
    for (const Light* light : lights) {
        const Color bright =
            light->color * Color{light->intensity, light->intensity, light->intensity, 1};
        // Points towards the light, so that the dot product in Shade() is positive for surfaces
        // that face it.
        lights_.push_back({light->Transform().Forward() * -1, bright});
    }
}

void WorldPainter::Draw(Drawable& drawable) {
    order_ = drawable.sortingOrder;
    // Otherwise, a position that the previous drawable passed to SortAt() would also sort this
    // one.
    sortAt_.reset();
    under_ = drawable.under;
    if (drawable.underFromBehind != 0) {
        const Transform& transform = drawable.Transform();
        const Vector3 toCamera = Normalized(view_.position - transform.Position());
        // While the object turns, this increases steadily. Otherwise, all shapes that are sorted by
        // it would change at once.
        under_ += drawable.underFromBehind * Clamp01(-2 * Dot(transform.Forward(), toCamera));
    }
    drawable.Draw(*this);
}

Color WorldPainter::Shade(Color color, Vector3 normal) const {
    const float ambient = Ambient + Headlight * std::max(-Dot(normal, view_.forward), 0.0f);
    Color light{ambient, ambient, ambient};
    for (const LightSource& source : lights_) {
        // This light is softer than real light, so that the far side of a body still shows its
        // shape.
        const float share = Sunlight * (0.5f + 0.5f * Dot(normal, source.direction));
        light.r += source.color.r * share;
        light.g += source.color.g * share;
        light.b += source.color.b * share;
    }
    // The lower limit avoids a division by zero for black.
    const float strongest = std::max({color.r, color.g, color.b, 0.001f});
    const auto lit = [strongest](float channel, float bright) {
        const float shade = ShadeDepth * std::max(1 - bright, 0.0f);
        // The strongest channel is only multiplied by the brightness. At brightness 0.8, shade is
        // 0.4: a channel of 1 becomes 0.8, but one of 0.5 becomes 0.5 * 0.8 * 0.8 = 0.32 instead
        // of 0.4.
        return channel * bright * (1 - shade * (1 - channel / strongest));
    };
    return {lit(color.r, light.r), lit(color.g, light.g), lit(color.b, light.b), color.a};
}

void WorldPainter::Polygon(std::span<const Vector3> corners, Color color) {
    std::vector<Vector3> seen;
    seen.reserve(corners.size());
    float distance = 0;
    for (const Vector3& corner : corners) {
        seen.push_back(view_.FromWorld(corner));
        // Averages all corners before clipping, so that the sorting doesn't jump when the near
        // plane starts to cut the polygon.
        distance += seen.back().z / static_cast<float>(corners.size());
    }
    ClipNear(seen, view_.nearPlane);
    std::vector<Vector2> outline;
    outline.reserve(seen.size());
    for (const Vector3& corner : seen) outline.push_back(view_.ToScreen(corner));
    Add(distance, nullptr, [&] { FillPolygon(batch_, outline, color); });
}

void WorldPainter::Ellipse(Vector3 middle, Vector3 right, Vector3 up, Color inside, Color edge) {
    const Vector3 seen = view_.FromWorld(middle);
    if (seen.z < view_.nearPlane) return;
    const float size = std::max(Length(right), Length(up)) * view_.pixelsPerUnit / seen.z;
    const int count = CircleCorners(size);
    std::vector<Vertex> vertices;
    std::vector<int> indexes;
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(count);
        const Vector3 corner =
            view_.FromWorld(middle + right * std::cos(angle) + up * std::sin(angle));
        if (corner.z < view_.nearPlane) return;
        vertices.push_back({view_.ToScreen(corner), edge, {}});
        // Index `count` is the middle, which is appended only after FadeOut() has received the
        // bare outline.
        indexes.insert(indexes.end(), {count, i, (i + 1) % count});
    }
    Add(seen.z, nullptr, [&] {
        if (edge.a > 0) FadeOut(batch_, vertices);
        vertices.push_back({view_.ToScreen(seen), inside, {}});
        batch_.Triangles(nullptr, vertices, indexes);
    });
}

void WorldPainter::Line(std::span<const LinePoint> points) {
    std::vector<StrokePoint> stroke;
    float distance = 0;
    const auto add = [&](Vector3 seen, float width, Color color) {
        stroke.push_back({view_.ToScreen(seen), width * view_.pixelsPerUnit / seen.z, color});
        distance += seen.z;
    };
    const auto finish = [&] {
        if (stroke.size() > 1)
            Add(distance / static_cast<float>(stroke.size()), nullptr,
                [&] { StrokeLine(batch_, stroke); });
        stroke.clear();
        distance = 0;
    };
    Vector3 before;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vector3 seen = view_.FromWorld(points[i].position);
        const bool visible = seen.z >= view_.nearPlane;
        // The line crosses the near plane here. The point on the plane ends the current stroke if
        // the line leaves the view, or begins a new one if it enters.
        if (i > 0 && visible != (before.z >= view_.nearPlane)) {
            const float cut = (view_.nearPlane - before.z) / (seen.z - before.z);
            add(Lerp(before, seen, cut), Lerp(points[i - 1].width, points[i].width, cut),
                Lerp(points[i - 1].color, points[i].color, cut));
        }
        visible ? add(seen, points[i].width, points[i].color) : finish();
        before = seen;
    }
    finish();
}

void WorldPainter::Billboard(Vector3 middle, Vector2 size, Color color, const Texture* picture) {
    const Vector3 seen = view_.FromWorld(middle);
    if (seen.z < view_.nearPlane) return;
    const Vector2 center = view_.ToScreen(seen);
    // Half the size in pixels: at 100 pixels per unit and depth 4, a width of 2 gives 25 to each
    // side.
    const Vector2 half = size * (view_.pixelsPerUnit / seen.z / 2);
    Add(seen.z, picture, [&] { AddDot(batch_, picture, center, half, color); });
}

void WorldPainter::Finish(Batch& batch) {
    // A higher order covers a lower one at any distance. Pieces that tie, such as those sharing
    // one SortAt() position, must keep the order in which they were added, hence the stable sort.
    std::stable_sort(pieces_.begin(), pieces_.end(), [](const Piece& a, const Piece& b) {
        return a.order != b.order ? a.order < b.order : a.distance > b.distance;
    });
    std::vector<Batch::Part> parts;
    for (const Piece& piece : pieces_) parts.push_back(piece.part);
    batch.Append(batch_, parts);
}

}  // namespace engine
