// Smooth curves through a list of points, along which hands move.
#pragma once

#include <vector>

#include "engine/scene/component.h"

struct BezierCurvePoint {
    engine::Vector3 position;
    // The next control point of the curve is at position + tangent, the previous one at position -
    // tangent.
    engine::Vector3 tangent;
};
BOOST_DESCRIBE_STRUCT(BezierCurvePoint, (), (position, tangent))

struct BezierCurve {
    bool loop = false;
    std::vector<BezierCurvePoint> points{{{0, 0, -5}, {-3, 0, -5}}, {{0, 0, 5}, {3, 0, 5}}};

    // Returns a position on the curve. If t is a whole number, this is the point with that index. A
    // looped curve leads from the last point back to the first.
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
