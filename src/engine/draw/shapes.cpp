/*
 * Turns the shapes of scene objects into calls to a WorldPainter in world space. Draw() moves
 * positions by the object's transformation, or by that of a bone for the parts of a skinned body.
 * Where a ball needs one radius, it is scaled by the average factor from Size(). Shapes made of
 * several pieces first set a common sorting place with SortAt(), which is state of the painter, so
 * the order of these calls matters. Drawing leaves the shape itself unchanged; only OwnMaterial()
 * modifies it.
 */
#include "engine/draw/shapes.h"

#include "engine/draw/world_painter.h"
#include "engine/scene/component_type.h"

namespace engine {

COMPONENT(PolygonShape);
COMPONENT(BoxShape);
COMPONENT(DiscShape);
COMPONENT(CapsuleShape);
COMPONENT(GridShape);
COMPONENT(SkinnedShape);

namespace {

// Returns the average factor by which a transformation scales lengths.
float Size(const Affine& space) {
    // This is the geometric mean: axes scaled by 1, 1 and 8 give 2. If one axis is scaled to 0,
    // the result is 0 as well.
    return std::cbrt(Length(space.x) * Length(space.y) * Length(space.z));
}

// Returns null for a texture that does not exist, so that callers can test the pointer. The
// pointer does not keep the texture alive; the reference in the wrap does.
const Texture* Shown(const AssetRef<Texture>& picture) {
    return Exists(picture) ? picture.get() : nullptr;
}

// Draws a parabola through the three points of a strand.
void DrawStrand(WorldPainter& painter, const Strand& strand, const Affine& space, Color color) {
    const CameraView& view = painter.View();
    // The origin of the bone serves as the centre of the body. The direction from there to a point
    // of the strand stands in for the surface normal.
    const Vector3 inside = space.move, toCamera = Normalized(view.position - inside);
    const Vector3 from = space * strand.from, middle = space * strand.middle,
                  to = space * strand.to;
    const float width = strand.width * Size(space);
    // Estimates the length on the screen. The near plane limits the depth, so a strand at or
    // behind the camera causes no division by zero or negative length.
    const float pixels =
        Length(to - from) * view.pixelsPerUnit / std::max(view.FromWorld(middle).z, view.nearPlane);
    // Long strands get more steps, but only by the square root: 100 pixels give 10 steps. The
    // upper limit must stay below the size of `points`, as 12 steps need 13 points.
    const int steps = std::clamp(static_cast<int>(std::sqrt(pixels)), 4, 12);
    std::array<WorldPainter::LinePoint, 13> points;
    bool isVisible = false;
    for (int i = 0; i <= steps; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(steps);
        // The three weights add up to 1 and make the curve pass through `from` at t = 0, `middle`
        // at t = 0.5 and `to` at t = 1.
        const Vector3 position =
            from * ((1 - t) * (1 - 2 * t)) + middle * (4 * t * (1 - t)) + to * (t * (2 * t - 1));
        // 1 where the surface faces the camera, 0 at the outline of the body.
        const float facing = Dot(Normalized(position - inside), toCamera);
        // Fades in from a facing of 0.1 and is opaque from about 0.43, so the strand vanishes
        // shortly before it reaches the outline.
        const float opacity = Clamp01(3 * facing - 0.3f);
        isVisible |= opacity > 0;
        points[i] = {position, width * 4 * t * (1 - t), color.WithAlpha(color.a * opacity)};
    }
    if (isVisible) painter.Line(std::span(points).first(steps + 1));
}

void DrawDome(WorldPainter& painter, const Dome& dome, const Affine& space, Color color) {
    const float upLength = Length(dome.up);
    // Both lengths are divisors below.
    if (dome.radius <= 0 || upLength <= 0) return;
    const Vector3 up = dome.up * (1 / upLength);
    // The painter gets the plane as a share of the radius, measured from the middle of the ball
    // instead of the bone. With the middle 0.1 above the bone, an edge of 0.13 and a radius of
    // 0.15, this is (0.13 - 0.1) / 0.15 = 0.2.
    painter.Dome({space * dome.middle, dome.radius * Size(space)}, Normalized(space.Direction(up)),
                 (dome.edge - Dot(dome.middle, up)) / dome.radius, dome.width / dome.radius, color);
}

}  // namespace

Material& Shape::OwnMaterial() {
    // `own_` remembers the copy made here. If another material has been assigned since, the two
    // differ and a new copy is made; otherwise, repeated calls return the same material.
    if (!material || own_.lock() != material) {
        material = material ? material->Copy() : std::make_shared<Material>();
        own_ = material;
    }
    return *material;
}

void PolygonShape::Draw(WorldPainter& painter) {
    std::vector<Vector3> placed;
    placed.reserve(corners.size());
    for (const Vector3& corner : corners) placed.push_back(Transform().ToWorld() * corner);
    painter.Polygon(placed, Tint());
}

void BoxShape::Draw(WorldPainter& painter) {
    const Affine& space = Transform().ToWorld();
    const Vector3 half = size * 0.5f;
    // Vectors from the centre of the box to the middle of three sides, so they include rotation
    // and scale.
    const Vector3 sides[] = {space.x * half.x, space.y * half.y, space.z * half.z};
    painter.SortAt(space.move);
    for (int axis = 0; axis < 3; ++axis)
        for (float direction : {-1.0f, 1.0f}) {
            const Vector3 out = sides[axis] * direction, middle = space.move + out;
            const Vector3 normal = Normalized(out);
            // Skips sides that face away from the camera. Of two opposite sides, at most one
            // passes, so no more than three are drawn.
            if (Dot(normal, painter.View().position - middle) <= 0) continue;
            const Vector3 right = sides[(axis + 1) % 3], up = sides[(axis + 2) % 3];
            const Vector3 corners[] = {middle - right - up, middle + right - up,
                                       middle + right + up, middle - right + up};
            painter.Polygon(corners, painter.Shade(Tint(), normal));
        }
}

void DiscShape::Draw(WorldPainter& painter) {
    const Affine& space = Transform().ToWorld();
    const Color tint = Tint();
    // Uses the two axes separately, so an uneven scale makes the disc an ellipse.
    painter.Ellipse(space.move, space.x * radius, space.z * radius, tint,
                    soft ? tint.WithAlpha(0) : tint);
}

void CapsuleShape::Draw(WorldPainter& painter) {
    const Affine& space = Transform().ToWorld();
    const float size = Size(space);
    painter.Capsule(space * from, fromRadius * size, space * to, toRadius * size, Tint());
}

void GridShape::Draw(WorldPainter& painter) {
    const Affine& space = Transform().ToWorld();
    painter.SortAt(space.move);
    const auto thread = [&](Vector2 from, Vector2 to) {
        const WorldPainter::LinePoint points[] = {{space * from, threadWidth, Tint()},
                                                  {space * to, threadWidth, Tint()}};
        painter.Line(points);
    };
    const auto count = [](float length, float cell) {
        // Rounds to whole cells, so threads lie exactly on both edges: a length of 1 with cells of
        // 0.3 gives 3 cells. The lower limit for the cell keeps the count at 1000 or less, even
        // for a cell of 0.
        return std::max(1, static_cast<int>(std::round(length / std::max(cell, length / 1000))));
    };
    // Returns the length of the thread at this share of the width or height, as a share of the
    // longest one.
    const auto length = [this](float share) {
        // The height of a circle of diameter 1: a share of 0.5 gives 1, a share of 0.1 gives 0.6.
        return isOval ? 2 * std::sqrt(std::max(share * (1 - share), 0.0f)) : 1;
    };
    const float middle = size.y / 2;
    const int columns = count(size.x, cell.x), rows = count(size.y, cell.y);
    const int first = isOval ? 1 : 0;  // at the edges of an oval, threads have no length
    for (int i = first; i <= columns - first; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(columns);
        const float x = size.x * (share - 0.5f), half = middle * length(share);
        thread({x, middle - half}, {x, middle + half});
    }
    for (int i = first; i <= rows - first; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(rows);
        const float y = size.y * share, half = size.x / 2 * length(share);
        thread({-half, y}, {half, y});
    }
}

void SkinnedShape::Draw(WorldPainter& painter) {
    const float size = Size(Transform().ToWorld());
    const Color tint = Tint();
    // Returns null for an index out of range as well as for a missing object, so the parts below
    // need just one check.
    const auto bone = [this](int index) -> const SceneObject* {
        return index >= 0 && index < static_cast<int>(bones.size()) ? bones[index].Get() : nullptr;
    };
    if (!sortedBy.empty()) {
        Vector3 sum;
        for (const int index : sortedBy)
            if (const SceneObject* const counted = bone(index))
                sum = sum + counted->Transform().Position();
        painter.SortAt(sum * (1 / static_cast<float>(sortedBy.size())));
    }
    // Limbs and wraps come before strands and domes, because those replace the sorting place set
    // above.
    for (const Limb& limb : limbs) {
        const SceneObject *from = bone(limb.from), *to = bone(limb.to);
        if (from && to)
            painter.Capsule(from->Transform().Position(), limb.fromRadius * size,
                            to->Transform().Position(), limb.toRadius * size, limb.color * tint);
    }
    for (const Wrap& wrap : wraps) {
        std::vector<WorldPainter::Ball> balls;
        for (std::size_t i = 0; i < std::min(wrap.bones.size(), wrap.radii.size()); ++i)
            if (const SceneObject* const middle = bone(wrap.bones[i]))
                balls.push_back({middle->Transform().Position(), wrap.radii[i] * size});
        // A missing bone or radius drops the whole wrap. This also keeps the indexes of `balls`
        // equal to those of `wrap.bones`, on which the waist relies.
        if (balls.empty() || balls.size() != wrap.bones.size()) continue;
        if (!wrap.part.empty() && balls.size() < 4) continue;
        const auto isBall = [&](int index) { return index >= 0 && index < std::ssize(balls); };
        if (!std::ranges::all_of(wrap.waist.above, isBall) ||
            !std::ranges::all_of(wrap.waist.below, isBall))
            continue;
        const WorldPainter::Waist waist{wrap.waist.above, wrap.waist.below};
        const bool isClear = wrap.color.a <= 0;
        if (!isClear)
            painter.Wrap(balls, wrap.color * tint,
                         {.part = wrap.part, .isPartBehind = wrap.isPartBehind}, waist);
        const WorldPainter::Print print{.front = Shown(wrap.front), .back = Shown(wrap.back)};
        // Textures need a second call. A visible surface has already received the tint, so the
        // tint is passed on here only if the wrap is clear.
        if (balls.size() >= 4 && (print.front || print.back))
            painter.Wrap(balls, isClear ? tint : Color(), print, waist);
    }
    for (const Strand& strand : strands)
        if (const SceneObject* const inside = bone(strand.bone)) {
            // All strands around a bone are sorted alike. Otherwise, some of them would disappear
            // behind the body when it turns.
            painter.SortAt(inside->Transform().Position());
            DrawStrand(painter, strand, inside->Transform().ToWorld(), strand.color * tint);
        }
    for (const Dome& dome : domes)
        if (const SceneObject* const below = bone(dome.bone)) {
            painter.SortAt(below->Transform().Position());
            DrawDome(painter, dome, below->Transform().ToWorld(), dome.color * tint);
        }
}

}  // namespace engine
