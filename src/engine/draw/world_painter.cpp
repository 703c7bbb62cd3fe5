#include "engine/draw/world_painter.h"

#include "engine/draw/drawable.h"
#include "engine/draw/light.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

constexpr float Ambient = 0.74f, Sunlight = 0.30f;
constexpr float Thin = 2.8f;  // pixels: the radius of a capsule that is drawn as a line
constexpr float Far = 22;     // metres: where spectators sit

// What lies in front of the near plane. The cut runs where an edge passes through it.
void ClipNear(std::vector<Vector3>& corners, float near) {
    std::vector<Vector3> kept;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vector3 a = corners[i], b = corners[(i + 1) % corners.size()];
        if (a.z >= near) kept.push_back(a);
        if ((a.z >= near) != (b.z >= near)) kept.push_back(Lerp(a, b, (near - a.z) / (b.z - a.z)));
    }
    corners = std::move(kept);
}

}  // namespace

void WorldPainter::Begin(const CameraView& view, std::span<Light* const> lights) {
    view_ = view;
    batch_.Clear();
    pieces_.clear();
    suns_.clear();
    for (const Light* light : lights) {
        const Color bright =
            light->color * Color{light->intensity, light->intensity, light->intensity, 1};
        suns_.push_back({light->Transform().Forward() * -1, bright});
    }
}

void WorldPainter::Draw(Drawable& drawable) {
    order_ = drawable.sortingOrder;
    sortAt_.reset();
    drawable.Draw(*this);
}

template <class Function>
void WorldPainter::Add(float distance, const Texture* texture, Function&& draw) {
    const int first = static_cast<int>(batch_.Indexes().size());
    draw();
    const int count = static_cast<int>(batch_.Indexes().size()) - first;
    if (count > 0) pieces_.push_back({order_, sortAt_.value_or(distance), {texture, first, count}});
}

Color WorldPainter::Shade(Color color, Vector3 normal) const {
    Color light{Ambient, Ambient, Ambient};
    for (const Sun& sun : suns_) {
        // Softer than light really falls: the far side still shows its shape.
        const float share = Sunlight * (0.5f + 0.5f * Dot(normal, sun.direction));
        light.r += sun.color.r * share;
        light.g += sun.color.g * share;
        light.b += sun.color.b * share;
    }
    return color * light;
}

void WorldPainter::Polygon(std::span<const Vector3> corners, Color color) {
    std::vector<Vector3> seen;
    float distance = 0;
    for (const Vector3& corner : corners) {
        seen.push_back(view_.FromWorld(corner));
        distance += seen.back().z / static_cast<float>(corners.size());
    }
    ClipNear(seen, view_.nearPlane);
    std::vector<Vector2> outline;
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
        indexes.insert(indexes.end(), {count, i, (i + 1) % count});
    }
    Add(seen.z, nullptr, [&] {
        if (edge.a > 0) FadeOut(batch_, vertices);
        vertices.push_back({view_.ToScreen(seen), inside, {}});
        batch_.Triangles(nullptr, vertices, indexes);
    });
}

void WorldPainter::Capsule(Vector3 from, float fromRadius, Vector3 to, float toRadius,
                           Color color) {
    struct Circle {
        Vector2 middle;
        float radius;
    };
    const Vector3 seen[] = {view_.FromWorld(from), view_.FromWorld(to)};
    if (std::min(seen[0].z, seen[1].z) < view_.nearPlane) return;
    Circle a{view_.ToScreen(seen[0]), fromRadius * view_.pixelsPerUnit / seen[0].z};
    Circle b{view_.ToScreen(seen[1]), toRadius * view_.pixelsPerUnit / seen[1].z};

    if (std::max(a.radius, b.radius) < Thin) {
        // As a line it costs a quarter. It reaches into the round ends.
        const Vector2 way = b.middle - a.middle;
        const float length = Length(way);
        const Vector2 along = length > 0.01f ? way * (1 / length) : Vector2{1, 0};
        const Color middle = Shade(color, view_.forward * -1);
        const StrokePoint line[] = {
            {a.middle - along * (a.radius * 0.8f + 0.3f), 2 * a.radius + 1, middle},
            {b.middle + along * (b.radius * 0.8f + 0.3f), 2 * b.radius + 1, middle}};
        return Add((seen[0].z + seen[1].z) / 2, nullptr, [&] { StrokeLine(batch_, line); });
    }

    // From the axis to where the common tangents touch. A circle that lies in the other does not
    // show.
    const Vector2 axis = b.middle - a.middle;
    const float length = Length(axis);
    float touch = Pi / 2;
    if (length > std::abs(a.radius - b.radius))
        touch = std::acos((a.radius - b.radius) / length);
    else
        a = b = a.radius > b.radius ? a : b;
    const float direction = std::atan2(axis.y, axis.x);

    const Color front = Shade(color, view_.forward * -1);
    // There nobody sees that it has fewer corners and no shades.
    const bool isFar = seen[0].z > Far;
    std::vector<Vertex> vertices{{a.middle, front, {}}, {b.middle, front, {}}};
    std::vector<int> indexes;
    const auto arc = [&](int middle, const Circle& circle, float start, float end) {
        const float corners = static_cast<float>(CircleCorners(circle.radius)) * (isFar ? 0.7f : 1);
        const int count = std::max(2, static_cast<int>(corners * (end - start) / (2 * Pi)));
        for (int i = 0; i <= count; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(count);
            const float angle = direction + Lerp(start, end, share);
            const Vector2 side{std::cos(angle), std::sin(angle)};
            const Color shaded =
                isFar ? front : Shade(color, view_.right * side.x + view_.up * side.y);
            vertices.push_back({circle.middle + side * circle.radius, shaded, {}});
            const int here = static_cast<int>(vertices.size()) - 1;
            if (i > 0) indexes.insert(indexes.end(), {middle, here - 1, here});
        }
    };
    arc(1, b, -touch, touch);
    const int aFirst = static_cast<int>(vertices.size());
    arc(0, a, touch, 2 * Pi - touch);
    const int aLast = static_cast<int>(vertices.size()) - 1;
    indexes.insert(indexes.end(), {1, aFirst - 1, aFirst, 1, aFirst, 0, 0, aLast, 2, 0, 2, 1});

    Add((seen[0].z + seen[1].z) / 2, nullptr, [&] {
        FadeOut(batch_, std::span(vertices).subspan(2));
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
    const Vector2 half = size * (view_.pixelsPerUnit / seen.z / 2);
    Add(seen.z, picture, [&] { AddDot(batch_, picture, center, half, color); });
}

void WorldPainter::Finish(Batch& batch) {
    std::stable_sort(pieces_.begin(), pieces_.end(), [](const Piece& a, const Piece& b) {
        return a.order != b.order ? a.order < b.order : a.distance > b.distance;
    });
    std::vector<Batch::Part> parts;
    for (const Piece& piece : pieces_) parts.push_back(piece.part);
    batch.Append(batch_, parts);
}

}  // namespace engine
