/*
 * Computes cubic Bézier curves by repeated linear blending: Bezier3() reduces four control points
 * to three and leaves those to Bezier2(). EvaluatePosition() takes the whole part of t as the
 * index of the point where a section starts, and the fraction as the position within that section.
 */
#include "match_view/characters/bezier_curve.h"

#include "engine/scene/component_type.h"

using engine::Lerp;
using engine::Vector3;

COMPONENT(SimpleBezierCurvePath);

Vector3 BezierCurveUtility::Bezier2(Vector3 p0, Vector3 p1, Vector3 p2, float t) {
    return Lerp(Lerp(p0, p1, t), Lerp(p1, p2, t), t);
}

Vector3 BezierCurveUtility::Bezier3(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t) {
    return Bezier2(Lerp(p0, p1, t), Lerp(p1, p2, t), Lerp(p2, p3, t), t);
}

Vector3 BezierCurve::EvaluatePosition(float t) const {
    if (points.empty()) return {};
    const int count = static_cast<int>(points.size());
    const bool isClosed = loop && count >= 2;
    const float end = static_cast<float>(isClosed ? count : count - 1);
    float at = std::clamp(t, 0.0f, end);
    if (isClosed) {
        // The remainder keeps the sign of t. With 4 points, t = -0.5 stays -0.5 and then becomes
        // 3.5, which is halfway from the last point back to the first.
        at = std::fmod(t, end);
        if (at < 0) at += end;
    }
    const int from = static_cast<int>(at);
    const BezierCurvePoint& a = points[from % count];
    const float share = at - static_cast<float>(from);
    if (share == 0) return a.position;
    const BezierCurvePoint& b = points[(from + 1) % count];
    return BezierCurveUtility::Bezier3(a.position, a.position + a.tangent, b.position - b.tangent,
                                       b.position, share);
}
