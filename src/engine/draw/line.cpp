#include "engine/draw/line.h"

#include "engine/draw/world_painter.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(LineRenderer);
COMPONENT(TrailRenderer);

namespace {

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
    painter.Line(line);
}

void TrailRenderer::SetPoints(std::span<const Vector3> points) {
    std::copy_n(points.begin(), std::min(points.size(), points_.size()), points_.begin());
}

void TrailRenderer::Clear() {
    points_.clear();
    births_.clear();
}

void TrailRenderer::OnEnabled() {
    Drawable::OnEnabled();
    Clear();
}

void TrailRenderer::OnLateFrame() {
    const double now = Clock::Time();
    while (!births_.empty() && now - births_.back() > time) {
        births_.pop_back();
        points_.pop_back();
    }
    const Vector3 here = Transform().Position();
    if (!points_.empty() && Length(here - points_.front()) < minVertexDistance) return;
    points_.insert(points_.begin(), here);
    births_.insert(births_.begin(), now);
}

void TrailRenderer::Draw(WorldPainter& painter) {
    const Ribbon ribbon{colorGradient, material, startWidth, endWidth};
    const double now = Clock::Time();
    std::vector<WorldPainter::LinePoint> line{ribbon.At(Transform().Position(), 0)};
    for (std::size_t i = 0; i < points_.size(); ++i)
        line.push_back(
            ribbon.At(points_[i], static_cast<float>((now - births_[i]) / std::max(time, 0.001f))));
    painter.Line(line);
}

}  // namespace engine
