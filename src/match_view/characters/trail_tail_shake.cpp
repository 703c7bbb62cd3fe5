/*
 * Moves the last points of a trail by a new random offset each frame, after putting back the
 * points that were moved in the frame before.
 */
#include "match_view/characters/trail_tail_shake.h"

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/random.h"

using engine::Vector3;

COMPONENT(TrailTailShake);

// Returns a random point in a sphere of radius 1.
static Vector3 RandomInSphere() {
    // Points are drawn in a cube and rejected outside the sphere, which keeps them evenly spread.
    // About half of the draws are accepted.
    const auto draw = [] { return engine::Random::Range(-1.0f, 1.0f); };
    for (;;) {
        const Vector3 point{draw(), draw(), draw()};
        if (Dot(point, point) <= 1) return point;
    }
}

void TrailTailShake::OnCreated() {
    trailRenderer_ = Object().Get<engine::TrailRenderer>();
}

void TrailTailShake::OnFrame() {
    if (!isOpenShark || !trailRenderer_ || trailRenderer_->Points().empty()) return;
    std::vector<Vector3> points = trailRenderer_->Points();
    // Undo the last shaking first, or the points would drift away.
    for (Vector3& point : points) {
        // Points are matched by exact position, not by index, because the trail may have gained or
        // lost points since.
        const auto shaken = std::ranges::find(cachedPositions_, point, &Shaken::now);
        if (shaken != cachedPositions_.end()) point = shaken->before;
    }
    cachedPositions_.clear();
    const std::size_t tail = static_cast<std::size_t>(std::max(tailPointCount, 0));
    // With 20 points and a tail of 5, this starts at 15. A shorter trail shakes completely.
    for (std::size_t i = points.size() - std::min(points.size(), tail); i < points.size(); ++i) {
        const Vector3 before = points[i];
        points[i] = before + RandomInSphere() * shakeIntensity;
        cachedPositions_.push_back({points[i], before});
    }
    trailRenderer_->SetPoints(points);
}
