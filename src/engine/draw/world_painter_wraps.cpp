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
    bool isWaist = false;  // belongs to two surfaces; see WorldPainter::Waist
};

Vector2 Middle(std::span<const Circle> circles) {
    Vector2 sum;
    for (const Circle& circle : circles) sum = sum + circle.middle;
    return sum * (1 / static_cast<float>(circles.size()));
}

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
};

// A straight part of a hull between a circle of the waist and another circle.
struct WaistEdge {
    Vector2 middle;  // of the circle of the waist
    Vector2 waist, end, normal;
};

std::vector<WaistEdge> WaistEdges(std::span<const HullPoint> hull) {
    std::vector<WaistEdge> edges;
    for (std::size_t i = 1; i < hull.size(); ++i) {
        const Circle *from = hull[i - 1].circle, *to = hull[i].circle;
        if (from->isWaist == to->isWaist) continue;
        if (to->isWaist) std::swap(from, to);
        const Vector2 normal{std::cos(hull[i].angle), std::sin(hull[i].angle)};
        edges.push_back({from->middle, from->middle + normal * from->radius,
                         to->middle + normal * to->radius, normal});
    }
    return edges;
}

// Fills a hull with triangles. The vertices begin with the centers of the circles that the hull
// touches, in the colour `middle`, followed by the outline. shade(direction) returns the colour of
// a point of the outline. The direction is that from the circle's center to the point. Leaves out
// points for which isHidden(circle, direction) returns true, and what lies next to them.
template <class Shade, class IsHidden>
Mesh FillHull(std::span<const HullPoint> hull, Color middle, const Shade& shade,
              const IsHidden& isHidden) {
    Mesh mesh{.inside = hull.size()};
    const int circles = static_cast<int>(hull.size());
    for (const HullPoint& point : hull) mesh.vertices.push_back({point.circle->middle, middle, {}});
    for (int i = 2; i + 1 < circles; ++i) mesh.indexes.insert(mesh.indexes.end(), {0, i - 1, i});
    bool isJoined = false;  // to the point before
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
            if (isHidden(*circle, direction)) {
                isJoined = false;
                continue;
            }
            mesh.vertices.push_back(
                {circle->middle + direction * circle->radius, shade(direction), {}});
            const int here = static_cast<int>(mesh.vertices.size()) - 1;
            if (isJoined && i > 0)
                mesh.indexes.insert(mesh.indexes.end(), {center, here - 1, here});
            else if (isJoined)
                mesh.indexes.insert(mesh.indexes.end(),
                                    {center - 1, here - 1, here, center - 1, here, center});
            isJoined = true;
        }
    }
    return mesh;
}

// Returns the colours of the sides of a surface that continues in the direction `along`.
class SideColors {
  public:
    // front: the lit colour of what faces the camera
    SideColors(const WorldPainter& painter, Color color, Color front, Vector2 along)
        : across_{-along.y, along.x}, front_(front) {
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

// Shades small circles at the outline of a large one, such as the hem below a belly, like the large
// one. Otherwise, their centers would be bright spots in its shade.
template <class Shade>
void ShadeSmallCircles(Mesh& mesh, std::span<const HullPoint> hull, Color front,
                       const Shade& shade) {
    for (std::size_t i = 0; i < hull.size(); ++i) {
        float nearest = 1.5f;  // distance from the center of a large circle, in its radii
        for (const auto& [large, angle] : hull) {
            if (large->radius < 2 * hull[i].circle->radius) continue;
            const Vector2 offset = hull[i].circle->middle - large->middle;
            const float length = Length(offset), distance = length / large->radius;
            if (length <= 0 || distance >= nearest) continue;
            nearest = distance;
            mesh.vertices[i].color = Lerp(front, shade(offset * (1 / length)),
                                          std::min({distance, 1.0f, 3 - 2 * distance}));
        }
    }
}

// Fills the surface inside a hull. In the direction `along`, the surface continues into another
// one. There, it is shaded like its middle, so that no seam is visible. Limbs continue in the
// opposite direction, too. isFar: no shading
Mesh FillSurface(const WorldPainter& painter, std::span<const HullPoint> hull, Color color,
                 bool isFar, Vector2 along, bool isLimb) {
    const CameraView& view = painter.View();
    const Color front = painter.Shade(color, view.forward * -1);
    if (along != Vector2()) along = along * (1 / Length(along));
    // The other surface covers that side of the waist. Both surfaces meet at the corners of the
    // outline. Where there is no corner, they overlap.
    float lowest = 1, highest = -1;
    for (const WaistEdge& edge : WaistEdges(hull)) {
        lowest = std::min(lowest, Dot(edge.normal, along));
        highest = std::max(highest, Dot(edge.normal, along));
    }
    const float limit = lowest > 0 && highest > 0 ? highest + 0.01f : 0.5f;
    const auto isHidden = [&](const Circle& circle, Vector2 side) {
        return circle.isWaist && Dot(side, along) > limit;
    };
    if (isFar)
        return FillHull(
            hull, front, [&](Vector2) { return front; }, isHidden);
    const auto shade = [&](Vector2 side) {
        return painter.Shade(color, view.right * side.x + view.up * side.y);
    };
    if (along == Vector2() || hull.size() < 2) return FillHull(hull, front, shade, isHidden);
    const SideColors colors(painter, color, front, along);
    const auto shadeSides = [&](Vector2 side) {
        return !isLimb && Dot(side, along) < 0 ? shade(side) : colors(side);
    };
    Mesh mesh = FillHull(hull, front, shadeSides, isHidden);
    if (!isLimb) ShadeSmallCircles(mesh, hull, front, shadeSides);
    return mesh;
}

// Returns what covers the corners at both sides of a waist, so that the outline is curved there and
// the shading continues from one surface to the other. along: the direction from one surface to the
// other, as a vector of length 1
std::vector<Mesh> RoundWaist(const WorldPainter& painter, std::span<const HullPoint> above,
                             std::span<const HullPoint> below, Color color, Vector2 along) {
    constexpr float MinSize = 3;  // pixels
    constexpr int Steps = 6;
    const Color front = painter.Shade(color, painter.View().forward * -1);
    const SideColors colors(painter, color, front, along);
    std::vector<Mesh> corners;
    for (const WaistEdge& upper : WaistEdges(above))
        for (const WaistEdge& lower : WaistEdges(below)) {
            const Vector2 up = upper.end - upper.waist, down = lower.end - lower.waist;
            const Vector2 offset = lower.waist - upper.waist;
            const float cross = up.x * down.y - up.y * down.x;
            if (Dot(upper.normal, lower.normal) <= 0 || std::abs(cross) < 1e-3f) continue;
            // Where both edges meet, as a share of each edge. If they don't, there is no corner.
            const float onUpper = (offset.x * down.y - offset.y * down.x) / cross;
            const float onLower = (offset.x * up.y - offset.y * up.x) / cross;
            if (std::min(onUpper, onLower) <= 0 || std::max(onUpper, onLower) >= 1) continue;
            const Vector2 corner = upper.waist + up * onUpper;
            const float upLength = Length(up), downLength = Length(down);
            const float size =
                0.7f * std::min((1 - onUpper) * upLength, (1 - onLower) * downLength);
            if (size < MinSize) continue;
            const Vector2 first = corner + up * (size / upLength);
            const Vector2 last = corner + down * (size / downLength);
            const Color atFirst = colors(upper.normal), atLast = colors(lower.normal);
            Mesh mesh{.vertices = {{upper.middle, front, {}}}};
            for (int i = 0; i <= Steps; ++i) {
                const float t = static_cast<float>(i) / Steps;
                mesh.vertices.push_back({Lerp(Lerp(first, corner, t), Lerp(corner, last, t), t),
                                         Lerp(atFirst, atLast, t),
                                         {}});
                mesh.indexes.insert(mesh.indexes.end(), {0, i + 1, i + 2});
            }
            mesh.vertices.push_back({lower.middle, front, {}});
            corners.push_back(std::move(mesh));
        }
    return corners;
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
    std::vector<Mesh> surfaces;
    if (waist.above.empty() || waist.below.empty()) {
        const Vector2 along = isLimb ? circles[1].middle - circles[0].middle : Vector2();
        surfaces.push_back(FillSurface(*this, HullAround(circles), color, isFar, along, isLimb));
    } else {
        std::vector<Circle> above, below;
        for (const int ball : waist.above) {
            circles[ball].isWaist = std::ranges::find(waist.below, ball) != waist.below.end();
            above.push_back(circles[ball]);
        }
        for (const int ball : waist.below) below.push_back(circles[ball]);
        const Vector2 offset = Middle(below) - Middle(above);
        const Vector2 down = offset * (1 / std::max(Length(offset), 1e-3f));
        const std::vector<HullPoint> upper = HullAround(above), lower = HullAround(below);
        surfaces.push_back(FillSurface(*this, upper, color, isFar, down, false));
        surfaces.push_back(FillSurface(*this, lower, color, isFar, down * -1, false));
        if (!isFar)
            std::ranges::move(RoundWaist(*this, upper, lower, color, down),
                              std::back_inserter(surfaces));
    }
    const bool isPart = !print.part.empty();
    const Texture* picture = nullptr;
    for (Mesh& mesh : surfaces) {
        if ((isPart || print.front || print.back) &&
            !MapPrint(print, view_, balls, mesh.vertices, picture))
            return;
        if (isPart) mesh = CutOut(std::span(mesh.vertices).subspan(mesh.inside), front, print.part);
    }
    Add(distance, picture, [&] {
        if (!picture)
            for (const Mesh& mesh : surfaces)
                FadeOut(batch_, std::span(mesh.vertices).subspan(mesh.inside));
        for (const Mesh& mesh : surfaces)
            if (!mesh.indexes.empty()) batch_.Triangles(picture, mesh.vertices, mesh.indexes);
    });
}

}  // namespace engine
