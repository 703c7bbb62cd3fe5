// The functions of WorldPainter that draw surfaces around balls, such as limbs, shirts and skirts.
#include "engine/draw/world_painter.h"

namespace engine {
namespace {

// Capsules with a smaller radius, in pixels, are drawn as lines.
constexpr float MaxLineRadius = 2.8f;
// More distant bodies, such as spectators, are not shaded. In metres.
constexpr float MaxShadedDistance = 22;

struct Circle {
    Vector2 middle;
    float radius;
};

// The hull of several circles is like a string pulled tight around all of them. At a HullPoint, the
// string reaches a circle. The angle is seen from the circle's center.
struct HullPoint {
    const Circle* circle;
    float angle;
};

// Returns the circles that the hull touches, counterclockwise from the rightmost point.
std::vector<HullPoint> HullAround(std::span<const Circle> circles) {
    constexpr float Tolerance = 1e-4f;
    const Circle* here = &*std::ranges::max_element(
        circles, {}, [](const Circle& circle) { return circle.middle.x + circle.radius; });
    std::vector<HullPoint> hull{{here, 0}};
    if (circles.size() == 2) {
        // This is faster than the search below. Most surfaces are limbs, which have two circles.
        const Circle& other = here == &circles[0] ? circles[1] : circles[0];
        const Vector2 offset = other.middle - here->middle;
        const float length = Length(offset), radiusDifference = here->radius - other.radius;
        if (length <= std::abs(radiusDifference)) return hull;
        const float direction = std::atan2(offset.y, offset.x) + (offset.y < 0 ? 2 * Pi : 0);
        const float half = std::acos(radiusDifference / length);
        hull.push_back({&other, std::max(direction - half, 0.0f)});
        hull.push_back({here, std::min(direction + half, 2 * Pi)});
        return hull;
    }
    while (hull.size() <= 2 * circles.size()) {
        const float angle = hull.back().angle;
        const Circle* next = nullptr;
        float nextTurn = 2 * Pi - angle, nextLength = 0;
        for (const Circle& other : circles) {
            const Vector2 offset = other.middle - here->middle;
            const float length = Length(offset), radiusDifference = here->radius - other.radius;
            if (length <= std::abs(radiusDifference)) continue;  // one circle contains the other
            float turn =
                std::atan2(offset.y, offset.x) - std::acos(radiusDifference / length) - angle;
            while (turn < -Tolerance) turn += 2 * Pi;
            // If the hull could continue to several circles at the same angle, it continues to the
            // farthest one.
            if (turn > nextTurn + Tolerance || (turn > nextTurn - Tolerance && length < nextLength))
                continue;
            next = &other;
            nextTurn = turn;
            nextLength = length;
        }
        if (!next) break;
        here = next;
        hull.push_back({here, angle + std::max(nextTurn, 0.0f)});
    }
    return hull;
}

// Returns a line that covers a thin capsule. The line is longer than the capsule's axis, to cover
// the round ends.
std::array<StrokePoint, 2> LineOver(const Circle& a, const Circle& b, Color color) {
    const Vector2 offset = b.middle - a.middle;
    const float length = Length(offset);
    const Vector2 along = length > 0.01f ? offset * (1 / length) : Vector2{1, 0};
    return {StrokePoint{a.middle - along * (a.radius * 0.8f + 0.3f), 2 * a.radius + 1, color},
            StrokePoint{b.middle + along * (b.radius * 0.8f + 0.3f), 2 * b.radius + 1, color}};
}

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<int> indexes;
    std::size_t inside = 0;  // the number of vertices before the outline

    std::span<const Vertex> Outline() const { return std::span(vertices).subspan(inside); }
};

// Fills a hull with triangles. The vertices begin with the centers of the circles that the hull
// touches, in the colour `middle`, followed by the outline. shade(direction) returns the colour of
// a point of the outline. The direction is that from the circle's center to the point.
template <class Shade>
Mesh FillHull(std::span<const HullPoint> hull, Color middle, const Shade& shade) {
    Mesh mesh{.inside = hull.size()};
    const int circles = static_cast<int>(hull.size());
    for (const HullPoint& point : hull) mesh.vertices.push_back({point.circle->middle, middle, {}});
    for (int i = 2; i + 1 < circles; ++i) mesh.indexes.insert(mesh.indexes.end(), {0, i - 1, i});
    Vector2 direction{1, 0};
    for (int center = 0; center < circles; ++center) {
        const auto& [circle, start] = hull[center];
        const float end = center + 1 < circles ? hull[center + 1].angle : 2 * Pi;
        const float corners =
            static_cast<float>(CircleCorners(circle->radius)) * WorldPainter::Roundness;
        const int count = std::max(1, static_cast<int>(corners * (end - start) / (2 * Pi)));
        const float step = (end - start) / static_cast<float>(count);
        const Vector2 turn{std::cos(step), std::sin(step)};
        for (int i = 0; i <= count; ++i) {
            if (i > 0)
                direction = {direction.x * turn.x - direction.y * turn.y,
                             direction.x * turn.y + direction.y * turn.x};
            mesh.vertices.push_back(
                {circle->middle + direction * circle->radius, shade(direction), {}});
            const int here = static_cast<int>(mesh.vertices.size()) - 1;
            if (i > 0)
                mesh.indexes.insert(mesh.indexes.end(), {center, here - 1, here});
            else if (center > 0)
                mesh.indexes.insert(mesh.indexes.end(),
                                    {center - 1, here - 1, here, center - 1, here, center});
        }
    }
    return mesh;
}

// Returns the colours of the sides of a limb. Limbs continue at both ends. There, they are shaded
// like their middle, so that no seam is visible.
class SideColors {
  public:
    // front: the lit colour of what faces the camera
    SideColors(const WorldPainter& painter, Color color, Color front, Vector2 along)
        : across_(Vector2{-along.y, along.x} * (1 / std::max(Length(along), 1e-3f))),
          front_(front) {
        const Vector3 left = painter.View().right * across_.x + painter.View().up * across_.y;
        left_ = painter.Shade(color, left);
        right_ = painter.Shade(color, left * -1);
    }

    Color operator()(Vector2 normal) const {
        const float share = Dot(normal, across_);
        return Lerp(front_, share > 0 ? left_ : right_, std::abs(share));
    }

  private:
    Vector2 across_;
    Color front_, left_, right_;
};

// Returns how far an outline reaches in one direction from a point inside it. The search begins at
// the given edge, which is replaced by the one that was found. So it is fast if the next direction
// is a little further counterclockwise.
float Reach(std::span<const Vertex> outline, Vector2 inside, Vector2 direction, std::size_t& edge) {
    const Vector2 left{-direction.y, direction.x};
    for (std::size_t tried = 0; tried < outline.size(); ++tried) {
        const std::size_t next = (edge + 1) % outline.size();
        const Vector2 from = outline[edge].position - inside, to = outline[next].position - inside;
        const float before = Dot(from, left), after = Dot(to, left);
        if (before <= 0 && after > 0)
            return Dot(Lerp(from, to, before / (before - after)), direction);
        edge = next;
    }
    return 0;
}

// Fills the surface inside two hulls, which overlap at the waist. Corners between them are rounded.
// shade(normal) returns the colour of a point of the outline.
template <class Shade>
Mesh FillAroundWaist(std::span<const Circle> circles, const WorldPainter::Waist& waist,
                     Color middle, const Shade& shade) {
    constexpr float Rounding = 0.08f, Inside = 0.55f;  // as shares of the surface
    const auto fill = [&](std::span<const int> chosen) {
        std::vector<Circle> around;
        for (const int ball : chosen) around.push_back(circles[ball]);
        return FillHull(HullAround(around), middle, [&](Vector2) { return middle; });
    };
    const Mesh above = fill(waist.above), below = fill(waist.below);
    Vector2 sum;
    float count = 0;
    for (const int ball : waist.above)
        if (std::ranges::find(waist.below, ball) != waist.below.end()) {
            sum = sum + circles[ball].middle;
            ++count;
        }
    const Vector2 center = sum * (1 / std::max(count, 1.0f));
    float size = 0;
    for (const Circle& circle : circles)
        size = std::max(size, Length(circle.middle - center) + circle.radius);

    const int corners = CircleCorners(size) * 3 / 2;
    std::vector<Vector2> outline;  // relative to the center
    std::size_t edgeAbove = 0, edgeBelow = 0;
    for (int i = 0; i < corners; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(corners);
        const Vector2 direction{std::cos(angle), std::sin(angle)};
        const float up = Reach(above.Outline(), center, direction, edgeAbove);
        const float down = Reach(below.Outline(), center, direction, edgeBelow);
        const float share = Clamp01(0.5f + (up - down) / (2 * Rounding * size));
        const float corner = Rounding * size * share * (1 - share);
        outline.push_back(direction * (Lerp(down, up, share) + corner));
    }
    Mesh mesh{.vertices = {{center, middle, {}}}, .inside = outline.size() + 1};
    for (const Vector2& point : outline)
        mesh.vertices.push_back({center + point * Inside, middle, {}});
    for (int i = 0; i < corners; ++i) {
        const int next = (i + 1) % corners;
        const Vector2 along = outline[next] - outline[(i + corners - 1) % corners];
        const Vector2 normal = Vector2{along.y, -along.x} * (1 / std::max(Length(along), 1e-3f));
        mesh.vertices.push_back({center + outline[i], shade(normal), {}});
        const int a = 1 + i, b = 1 + next;
        mesh.indexes.insert(mesh.indexes.end(),
                            {0, a, b, a, a + corners, b + corners, a, b + corners, b});
    }
    return mesh;
}

// Removes what lies to the right of a line from a convex polygon. The line passes through two
// texture coordinates.
void Cut(std::vector<Vertex>& polygon, Vector2 from, Vector2 to) {
    const Vector2 along = to - from;
    const auto distance = [&](const Vertex& vertex) {
        const Vector2 offset = vertex.uv - from;
        return along.x * offset.y - along.y * offset.x;
    };
    std::vector<Vertex> kept;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Vertex &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float before = distance(a), after = distance(b);
        if (before >= 0) kept.push_back(a);
        if ((before >= 0) == (after >= 0)) continue;
        const float share = before / (before - after);
        kept.push_back({Lerp(a.position, b.position, share), a.color, Lerp(a.uv, b.uv, share)});
    }
    polygon = std::move(kept);
}

// Returns the part of an outline that lies within `part`, which is in texture coordinates. The
// first vertex is its center, in the colour `middle`.
Mesh CutOut(std::span<const Vertex> outline, Color middle, std::span<const Vector2> part) {
    std::vector<Vertex> edge(outline.begin(), outline.end());
    for (std::size_t i = 0; i < part.size(); ++i) Cut(edge, part[i], part[(i + 1) % part.size()]);
    Mesh mesh;
    if (edge.size() < 3) return mesh;
    mesh.inside = 1;
    const int count = static_cast<int>(edge.size());
    Vector2 sum;
    for (int i = 0; i < count; ++i) {
        sum = sum + edge[i].position;
        mesh.indexes.insert(mesh.indexes.end(), {0, 1 + i, 1 + (i + 1) % count});
    }
    mesh.vertices.push_back({sum * (1 / static_cast<float>(count)), middle, {}});
    mesh.vertices.insert(mesh.vertices.end(), edge.begin(), edge.end());
    return mesh;
}

// The directions of a body with a print. Its first four balls are the corners of the print.
struct PrintSpace {
    Vector3 top, bottom, up, left, forward;
    bool isFront;  // the camera sees the front
};

PrintSpace FindPrintSpace(std::span<const WorldPainter::Ball> balls, Vector3 camera) {
    PrintSpace space;
    space.top = Lerp(balls[0].middle, balls[1].middle, 0.5f);
    space.bottom = Lerp(balls[2].middle, balls[3].middle, 0.5f);
    space.up = Normalized(space.top - space.bottom);
    space.left = Normalized(balls[0].middle - balls[1].middle);
    space.forward = Cross(space.up, space.left);
    space.isFront = Dot(space.forward, camera - space.top) > 0;
    return space;
}

// Maps a print to the front or back of a body by setting the texture coordinates of all vertices.
// Returns false if the side that faces the camera has no print, otherwise sets `picture` to its
// texture. When the body turns sideways, the print becomes narrower, but its rows stay level.
bool MapPrint(const WorldPainter::Print& print, const CameraView& view,
              std::span<const WorldPainter::Ball> balls, std::span<Vertex> vertices,
              const Texture*& picture) {
    const auto [top, bottom, up, left, forward, isFront] = FindPrintSpace(balls, view.position);
    const bool isPart = !print.part.empty();
    picture = isFront ? print.front : print.back;
    const float above = balls[0].radius, below = balls[2].radius;
    const float half = (Length(top - bottom) + above + below) / 2;
    const float depth = (above + below) / (isFront ? 2 : -2);
    const Vector3 inside = bottom + up * (half - below);
    const Vector3 seen = view.FromWorld(inside + forward * depth);
    if ((!isPart && !picture) || seen.z < view.nearPlane) return false;

    constexpr float Narrow = 0.05f;
    Vector2 middle = view.ToScreen(seen);
    const float size = half * view.pixelsPerUnit / seen.z;
    const auto onScreen = [&](Vector3 offset) {
        return Vector2{Dot(offset, view.right), Dot(offset, view.up)};
    };
    const float height = std::max(Length(onScreen(up)), Narrow);
    const Vector2 upwards = onScreen(up) * (1 / height), across{upwards.y, -upwards.x};
    // Parts keep their distance from the lower edge when the body leans.
    if (isPart) middle = middle - upwards * (Dot(onScreen(forward), upwards) * size * depth / half);
    const float width = Dot(onScreen(left), across);
    const float edge = Dot(vertices[0].position - middle, across) * width > 0 ? 1 : 0;
    for (Vertex& vertex : vertices) {
        const Vector2 offset = (vertex.position - middle) * (0.5f / size);
        vertex.uv = {std::abs(width) < Narrow ? edge : 0.5f + Dot(offset, across) / width,
                     0.5f + Dot(offset, upwards) / height};
    }
    while (picture && static_cast<float>(picture->height) > std::max(4 * size, 1.0f))
        picture = &picture->Half();
    return true;
}

}  // namespace

void WorldPainter::Capsule(Vector3 from, float fromRadius, Vector3 to, float toRadius,
                           Color color) {
    const Ball ends[] = {{from, fromRadius}, {to, toRadius}};
    Wrap(ends, color);
}

void WorldPainter::Wrap(std::span<const Ball> balls, Color color, const Print& print,
                        const Waist& waist) {
    if (print.isPartBehind && !print.part.empty() && FindPrintSpace(balls, view_.position).isFront)
        return;
    std::vector<Circle> circles;
    float distance = 0, largest = 0;
    for (const Ball& ball : balls) {
        const Vector3 seen = view_.FromWorld(ball.middle);
        if (seen.z < view_.nearPlane) return;
        circles.push_back({view_.ToScreen(seen), ball.radius * view_.pixelsPerUnit / seen.z});
        distance += seen.z / static_cast<float>(balls.size());
        largest = std::max(largest, circles.back().radius);
    }
    const Color front = Shade(color, view_.forward * -1);
    const bool isLimb = circles.size() == 2;
    if (largest < MaxLineRadius && isLimb) {
        // A line takes a quarter of the time.
        const std::array<StrokePoint, 2> line = LineOver(circles[0], circles[1], front);
        return Add(distance, nullptr, [&] { StrokeLine(batch_, line); });
    }

    // At this distance, the missing shading is not visible.
    const bool isFar = distance > MaxShadedDistance;
    const auto shade = [&](Vector2 side) {
        return isFar ? front : Shade(color, view_.right * side.x + view_.up * side.y);
    };
    Mesh mesh;
    if (!waist.above.empty() && !waist.below.empty()) {
        mesh = FillAroundWaist(circles, waist, front, shade);
    } else if (const std::vector<HullPoint> hull = HullAround(circles);
               isLimb && !isFar && hull.size() > 1) {
        const Vector2 along = circles[1].middle - circles[0].middle;
        mesh = FillHull(hull, front, SideColors(*this, color, front, along));
    } else {
        mesh = FillHull(hull, front, shade);
    }
    const bool isPart = !print.part.empty();
    const Texture* picture = nullptr;
    if ((isPart || print.front || print.back) &&
        !MapPrint(print, view_, balls, mesh.vertices, picture))
        return;
    if (isPart) mesh = CutOut(mesh.Outline(), front, print.part);
    Add(distance, picture, [&] {
        if (!picture) FadeOut(batch_, mesh.Outline());
        if (!mesh.indexes.empty()) batch_.Triangles(picture, mesh.vertices, mesh.indexes);
    });
}

}  // namespace engine
