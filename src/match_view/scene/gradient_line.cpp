/*
 * Draws a straight line of evenly spaced points from the start of a swipe to its current end.
 * Appear() has to come first, because it creates the points that SyncEndPoint() then only moves.
 * Disappear() removes them again.
 */
#include "match_view/scene/gradient_line.h"

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

using engine::Vector3;

COMPONENT(GradientLine);

void GradientLine::OnCreated() {
    line_ = Object().Get<engine::LineRenderer>();
    if (!line_) return;
    line_->startWidth = startWidth;
    line_->endWidth = endWidth;
    line_->points.clear();
}

void GradientLine::Appear(Vector3 start) {
    startPoint = endPoint = start;
    // At least two points are needed, since DrawLine() divides by their number minus one.
    if (line_) line_->points.assign(std::max(positionCount, 2), start);
}

void GradientLine::SyncEndPoint(Vector3 end) {
    endPoint = end;
    DrawLine();
}

void GradientLine::DrawLine() {
    if (!IsShown()) return;
    const float last = static_cast<float>(line_->points.size() - 1);
    for (std::size_t i = 0; i < line_->points.size(); ++i)
        line_->points[i] = engine::Lerp(startPoint, endPoint, static_cast<float>(i) / last);
}

void GradientLine::Disappear() {
    if (line_) line_->points.clear();
}

void GradientLine::SetGradient(const engine::Gradient& gradient) {
    if (line_) line_->colorGradient = gradient;
}
