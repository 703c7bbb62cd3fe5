// Ways in space that bend smoothly from point to point: hands move along them.
#pragma once

#include <vector>

#include "engine/scene/component.h"

struct BezierCurvePoint {
    engine::Vector3 position;
    engine::Vector3 tangent;  // from the position; the way comes from the opposite side
};
BOOST_DESCRIBE_STRUCT(BezierCurvePoint, (), (position, tangent))

struct BezierCurve {
    bool loop = false;
    std::vector<BezierCurvePoint> points{{{0, 0, -5}, {-3, 0, -5}}, {{0, 0, 5}, {3, 0, 5}}};

    // At a whole number it is in that point; a loop leads from the last one back to the first.
    engine::Vector3 EvaluatePosition(float t) const;
};
BOOST_DESCRIBE_STRUCT(BezierCurve, (), (loop, points))

struct BezierCurveUtility {
    static engine::Vector3 Bezier2(engine::Vector3 p0, engine::Vector3 p1, engine::Vector3 p2,
                                   float t);
    static engine::Vector3 Bezier3(engine::Vector3 p0, engine::Vector3 p1, engine::Vector3 p2,
                                   engine::Vector3 p3, float t);
};

class SimpleBezierCurvePath : public engine::Component {
  public:
    BezierCurve curve;

    engine::Vector3 EvaluatePosition(float t) const { return curve.EvaluatePosition(t); }
    BOOST_DESCRIBE_CLASS(SimpleBezierCurvePath, (engine::Component), (curve), (), ())
};
