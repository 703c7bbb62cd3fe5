/*
 * Builds lines whose width and colour change along their length, and hands them to WorldPainter.
 * Both renderers make their points with Ribbon, from a share that is 0 at the start. For a line
 * the share follows the index of the point, for a trail its age. A trail records the path of its
 * object in OnLateFrame() and smooths it in Draw(). Its positions and creation times are parallel
 * lists, newest first, that must grow and shrink together.
 */
#include "engine/draw/line.h"

#include "engine/draw/world_painter.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(LineRenderer);
COMPONENT(TrailRenderer);

namespace {

// Holds references to the settings of a renderer, so it must not outlive that renderer.
struct Ribbon {
    const Gradient& gradient;
    const AssetRef<Material>& material;
    float startWidth, endWidth;

    WorldPainter::LinePoint At(Vector3 position, float share) const {
        const Color color = gradient.Evaluate(share);
        return {position, Lerp(startWidth, endWidth, share),
                material ? color * material->color : color};
    }
};

// Returns a point on a smooth curve through a, b, c and d. The point is between b and c: t = 0 is
// b, t = 1 is c.
Vector3 OnCurve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
    // The slope is (c - a) / 2 at b and (d - b) / 2 at c, so neighbouring pieces meet without a
    // corner.
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
            (b * 3 - a - c * 3 + d) * (t * t * t)) *
           0.5f;
}

}  // namespace

void LineRenderer::Draw(WorldPainter& painter) {
    const Ribbon ribbon{colorGradient, material, startWidth * widthMultiplier,
                        endWidth * widthMultiplier};
    std::vector<WorldPainter::LinePoint> line;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(points.size() - 1);
        line.push_back(
            ribbon.At(useWorldSpace ? points[i] : Transform().ToWorld() * points[i], share));
    }
    if (hasRoundEnd && line.size() > 1) {
        // This is a copy because push_back() below can move the elements of the vector.
        const WorldPainter::LinePoint end = line.back();
        const Vector3 along = Normalized(end.position - line[line.size() - 2].position);
        // The sine moves each point forwards while the cosine narrows it. With a width of 2, the
        // last point lies 1 beyond the end and has practically no width.
        for (const float angle : {0.4f, 0.8f, 1.2f, Pi / 2})
            line.push_back({end.position + along * (std::sin(angle) * end.width / 2),
                            end.width * std::cos(angle), end.color});
    }
    painter.Line(line);
}

void TrailRenderer::SetPoints(std::span<const Vector3> points) {
    // Surplus positions are ignored. If fewer are given, the older points stay where they are.
    // Creation times do not change.
    std::copy_n(points.begin(), std::min(points.size(), points_.size()), points_.begin());
}

void TrailRenderer::Clear() {
    points_.clear();
    creationTimes_.clear();
}

void TrailRenderer::OnEnabled() {
    Drawable::OnEnabled();
    // Without this, the trail would reach back to where the object was disabled.
    Clear();
}

void TrailRenderer::OnLateFrame() {
    const double now = Clock::Time();
    // The oldest point is at the back, so the loop can stop at the first one that is young enough.
    // It runs before the distance check so that the trail of a resting object shrinks too.
    while (!creationTimes_.empty() && now - creationTimes_.back() > time) {
        creationTimes_.pop_back();
        points_.pop_back();
    }
    const Vector3 here = Transform().Position();
    if (!points_.empty() && Length(here - points_.front()) < minVertexDistance) return;
    points_.insert(points_.begin(), here);
    creationTimes_.insert(creationTimes_.begin(), now);
}

void TrailRenderer::Draw(WorldPainter& painter) {
    const Ribbon ribbon{colorGradient, material, startWidth, endWidth};
    const double now = Clock::Time();
    const int last = static_cast<int>(points_.size());
    // Returns a point of the trail. 0 is the current position of the object, 1 the newest stored
    // point.
    const auto pointAt = [&](int i) {
        // Indexes beyond either end repeat the end point, because OnCurve() needs a neighbour on
        // both sides.
        return i <= 0 ? Transform().Position() : points_[std::min(i, last) - 1];
    };
    const auto age = [&](int i) {
        // With a time of 0.5, a point that is 0.25 seconds old gets 0.5, halfway between both
        // widths. The lower limit avoids a division by zero.
        return i == 0 ? 0
                      : static_cast<float>((now - creationTimes_[i - 1]) / std::max(time, 0.001f));
    };
    // A fast object leaves points with large gaps. Curves between the points hide the corners.
    constexpr int Steps = 4;
    std::vector<WorldPainter::LinePoint> line{ribbon.At(pointAt(0), 0)};
    // Step 0 is left out because it equals the end of the previous piece. Three stored points give
    // 1 + 3 * 4 = 13 points.
    for (int i = 0; i < last; ++i)
        for (int step = 1; step <= Steps; ++step) {
            const float t = static_cast<float>(step) / Steps;
            line.push_back(
                ribbon.At(OnCurve(pointAt(i - 1), pointAt(i), pointAt(i + 1), pointAt(i + 2), t),
                          Lerp(age(i), age(i + 1), t)));
        }
    painter.Line(line);
}

}  // namespace engine
