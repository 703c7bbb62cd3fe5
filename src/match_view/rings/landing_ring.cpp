#include "match_view/rings/landing_ring.h"

#include "engine/draw/world_painter.h"
#include "engine/scene/component_type.h"

using engine::Color;
using engine::Vector3;
using Corners = std::vector<Vector3>;

COMPONENT(LandingRing);

namespace {

constexpr int CornerCount = 40;
// The opacity of the inner area, relative to the rim. Rings with a larger radius than this, in
// metres, are fainter, so that they don't hide the court and the target of a drill.
constexpr float FillOpacity = 0.45f, FilledRadius = 0.65f;
constexpr Color Outline{0.08f, 0.15f, 0.18f};

// Cuts a polygon along a line. Returns the part whose coordinate `axis` is at least `at`, or the
// other part if isAbove is false.
Corners Cut(const Corners& corners, float Vector3::*axis, float at, bool isAbove) {
    const auto isIn = [&](Vector3 point) { return (point.*axis >= at) == isAbove; };
    Corners kept;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vector3 a = corners[i], b = corners[(i + 1) % corners.size()];
        if (isIn(a)) kept.push_back(a);
        if (isIn(a) != isIn(b))
            kept.push_back(engine::Lerp(a, b, (at - a.*axis) / (b.*axis - a.*axis)));
    }
    return kept;
}

Color Faded(Color color, float share) {
    color.a *= share;
    return color;
}

}  // namespace

void LandingRing::Draw(engine::WorldPainter& painter) {
    if (!material) return;
    const float radius = material->GetFloat("_Radius");
    const engine::Vector4 min = material->GetVector("_BoundsMin"),
                          max = material->GetVector("_BoundsMax");
    const bool isLost =
        material->GetFloat("_IsStopped") > 0 || material->GetFloat("_UseMaterialRate") >= 1;
    const Color inside = isLost ? netColor : Tint(), outside = isLost ? netColor : outColor;
    const bool isBroken = material->GetFloat("_IsShowLine") > 0;

    Corners circle;
    // The warning colours are as bright as the court. The dark outline makes the ring visible to
    // players who can't tell red from green.
    std::vector<engine::WorldPainter::LinePoint> rim, outline;
    const auto drawRim = [&] {
        painter.Line(outline);
        painter.Line(rim);
        outline.clear();
        rim.clear();
    };
    for (int i = 0; i <= CornerCount; ++i) {
        const float angle = 2 * engine::Pi * static_cast<float>(i) / CornerCount;
        const Vector3 corner =
            Transform().ToWorld() * Vector3{std::cos(angle) * radius, 0, std::sin(angle) * radius};
        const bool isIn =
            min.x <= corner.x && corner.x <= max.x && min.z <= corner.z && corner.z <= max.z;
        if (i < CornerCount) circle.push_back(corner);
        outline.push_back({corner, 1.6f * edge, Faded(Outline, isIn && !isLost ? 0 : 1)});
        rim.push_back({corner, edge, isIn ? inside : outside});
        // Dashes have six segments, gaps have two.
        if (isBroken && i % 8 == 6) drawRim();
        if (isBroken && i % 8 == 7) {
            outline.clear();
            rim.clear();
        }
    }

    const float opacity = FillOpacity * std::min(FilledRadius / std::max(radius, 0.01f), 1.0f);
    const auto fill = [&](const Corners& part, Color color) {
        if (part.size() > 2) painter.Polygon(part, Faded(color, opacity));
    };
    fill(Cut(circle, &Vector3::x, min.x, false), outside);
    fill(Cut(circle, &Vector3::x, max.x, true), outside);
    const Corners between = Cut(Cut(circle, &Vector3::x, min.x, true), &Vector3::x, max.x, false);
    fill(Cut(between, &Vector3::z, min.z, false), outside);
    fill(Cut(between, &Vector3::z, max.z, true), outside);
    fill(Cut(Cut(between, &Vector3::z, min.z, true), &Vector3::z, max.z, false), inside);
    drawRim();
}
