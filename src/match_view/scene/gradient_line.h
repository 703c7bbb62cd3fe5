// The line that follows the pointer during a swipe.
#pragma once

#include "engine/draw/line.h"

// Stretches a line between two points, with the renderer found on its own object. Without a
// renderer, all calls do nothing to the screen. An empty list of points is what counts as hidden,
// so no separate flag is kept.
class GradientLine : public engine::Component {
  public:
    engine::Vector3 startPoint, endPoint;
    float startWidth = 0.1f, endWidth = 0.5f;
    int positionCount = 10;

    void Appear(engine::Vector3 start);
    void SyncEndPoint(engine::Vector3 end);
    void Disappear();
    void SetGradient(const engine::Gradient& gradient);
    bool IsShown() const { return line_ && !line_->points.empty(); }

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(GradientLine, (engine::Component),
                         (startPoint, endPoint, startWidth, endWidth, positionCount), (), ())

  private:
    void DrawLine();

    engine::Ref<engine::LineRenderer> line_;
};
