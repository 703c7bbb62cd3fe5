/*
 * Finds pieces of a head that would be drawn over a dome although they lie behind it. PiecesOf()
 * converts the shapes to world coordinates: capsules and limbs become rows of balls, domes become
 * points on their surface. CheckHeadwear() then goes through directions and pairs of pieces,
 * compares the distances by which they are sorted, and asks WronglyHides() about the dome's points
 * that face the camera. The pieces are a snapshot of the current pose, so the character must be
 * posed before the check.
 */
#include "headwear.h"

#include <fmt/format.h>

#include "engine/draw/shapes.h"
#include "match_view/characters/bone_ctrl.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// In metres. If a piece is less far behind the piece that it covers, the fault is hardly visible.
constexpr float HeadTolerance = 0.03f;
// Thinner pieces, such as ears and glasses, are not checked.
constexpr float MinRadius = 0.065f;

struct HeadBall {
    Vector3 middle;
    float radius;
};

struct SurfacePoint {
    Vector3 position, normal;
};

// A capsule or a dome on the head, in world coordinates.
struct HeadPiece {
    const engine::Shape* shape;
    engine::Color color;
    Vector3 sortedAt;
    std::vector<HeadBall> balls;        // along a capsule
    std::vector<SurfacePoint> surface;  // of a dome

    // Returns the distance that sorts this piece, as seen from a direction.
    float Distance(Vector3 toCamera) const {
        // Zero from the front and from the side, and clamped to 1 once the camera is at least 120
        // degrees away from the shape's forward direction, where the dot product is -0.5 or less.
        // In between, underFromBehind is blended in. A greater distance means further back.
        const float behind = -2 * Dot(shape->Transform().Forward(), toCamera);
        return shape->under + shape->underFromBehind * engine::Clamp01(behind) -
               Dot(sortedAt, toCamera);
    }
    // Returns whether this piece would hide a point that is in front of it.
    bool WronglyHides(Vector3 point, Vector3 toCamera) const {
        // Follows the line from the point to the camera. A ball with radius 0.1 whose middle is
        // 0.15 behind the point and 0.06 beside the line has its front at -0.15 + 0.08 = -0.07,
        // which is behind the point by more than the tolerance. Domes have no balls and so never
        // count as hiding.
        bool isHidden = false;
        for (const HeadBall& ball : balls) {
            const Vector3 offset = ball.middle - point;
            const float along = Dot(offset, toCamera);
            const float aside = Length(offset - toCamera * along);
            // The line misses the ball or only touches it. Skipping these also keeps the number
            // under the root positive.
            if (aside >= ball.radius || ball.radius < MinRadius) continue;
            const float front = along + std::sqrt(ball.radius * ball.radius - aside * aside);
            // One ball that reaches far enough forward settles it for the whole piece, because the
            // piece then covers the point rightly.
            if (front > -HeadTolerance) return false;
            isHidden = true;
        }
        return isHidden;
    }
};

// Returns seven balls, including both ends, whose radius changes evenly: from 0.06 to 0.12, the
// one in the middle has 0.09.
std::vector<HeadBall> BallsAlong(Vector3 from, float fromRadius, Vector3 to, float toRadius) {
    constexpr int Steps = 6;
    std::vector<HeadBall> balls;
    for (int i = 0; i <= Steps; ++i) {
        const float share = static_cast<float>(i) / Steps;
        balls.push_back({Lerp(from, to, share), engine::Lerp(fromRadius, toRadius, share)});
    }
    return balls;
}

// Returns 5 * 18 = 90 unit vectors, none steeper than 30 degrees. They serve both as directions to
// the camera and as normals of a dome.
std::vector<Vector3> AllDirections() {
    std::vector<Vector3> directions;
    for (const float tilt : {-30.0f, -15.0f, 0.0f, 15.0f, 30.0f})
        for (float turn = 0; turn < 360; turn += 20)
            directions.push_back(engine::Quaternion::FromEuler({tilt, turn, 0}) * Vector3(0, 0, 1));
    return directions;
}

std::vector<SurfacePoint> SurfaceOf(const engine::Dome& dome, const engine::Affine& space) {
    std::vector<SurfacePoint> points;
    const Vector3 up = Normalized(dome.up);
    for (const Vector3& normal : AllDirections()) {
        const Vector3 point = dome.middle + normal * dome.radius;
        const float height = Dot(point, up) - dome.edge;
        // Keeps the part above the edge or, if the dome has a width, only a band: with an edge at
        // 0.02 and a width of 0.05, points between 0.02 and 0.07 along the up direction.
        if (height > 0 && (dome.width <= 0 || height < dome.width))
            points.push_back({space * point, Normalized(space.Direction(normal))});
    }
    return points;
}

std::vector<HeadPiece> PiecesOf(const BoneCtrl& character) {
    std::vector<HeadPiece> pieces;
    const SceneObject* const head = character.GetBone("head");
    // Climbs through the parents until it meets the head or runs out of them, so the head itself
    // counts and null does not.
    const auto isOnHead = [head](const SceneObject* object) {
        while (object && object != head) object = object->Parent();
        return object != nullptr;
    };
    // Taken from one axis, which presumes that the head is scaled equally in all directions.
    const float scale = Length(head->Transform().ToWorld().x);
    for (const auto* shape : head->GetAllInChildren<engine::CapsuleShape>()) {
        const engine::Affine& space = shape->Transform().ToWorld();
        const Vector3 from = space * shape->from, to = space * shape->to;
        pieces.push_back({shape,
                          shape->color,
                          Lerp(from, to, 0.5f),
                          BallsAlong(from, shape->fromRadius * scale, to, shape->toRadius * scale),
                          {}});
    }
    for (const auto* shape : character.Object().GetAllInChildren<engine::SkinnedShape>()) {
        for (const engine::Limb& limb : shape->limbs) {
            const SceneObject *from = shape->bones[limb.from].Get(),
                              *to = shape->bones[limb.to].Get();
            // A limb that leaves the head, with one end on another part of the body, is left out.
            if (!isOnHead(from) || !isOnHead(to)) continue;
            const Vector3 start = from->Transform().Position(), end = to->Transform().Position();
            pieces.push_back({shape,
                              shape->color,
                              Lerp(start, end, 0.5f),
                              BallsAlong(start, limb.fromRadius, end, limb.toRadius),
                              {}});
        }
        for (const engine::Dome& dome : shape->domes) {
            if (dome.radius * scale < MinRadius) continue;
            const engine::Transform& bone = shape->bones[dome.bone]->Transform();
            pieces.push_back(
                {shape, shape->color, bone.Position(), {}, SurfaceOf(dome, bone.ToWorld())});
        }
    }
    return pieces;
}

}  // namespace

bool dev::CheckHeadwear(int number, const BoneCtrl& character) {
    const std::vector<HeadPiece> pieces = PiecesOf(character);
    for (const Vector3& toCamera : AllDirections())
        for (const HeadPiece& dome : pieces)
            for (const HeadPiece& other : pieces) {
                // Pieces of the same colour can't be told apart where they overlap; this also
                // skips the pair of a dome with itself. The other piece matters only if it sorts
                // nearer to the camera and is therefore drawn later.
                if (dome.surface.empty() || other.color == dome.color ||
                    other.Distance(toCamera) >= dome.Distance(toCamera))
                    continue;
                for (const SurfacePoint& point : dome.surface) {
                    // Skips points that face away or are seen at more than about 72 degrees from
                    // their normal, close to the outline.
                    if (Dot(point.normal, toCamera) < 0.3f ||
                        !other.WronglyHides(point.position, toCamera))
                        continue;
                    // Converts the direction to the turn for the command: a camera at +z gives
                    // 180, one at +x gives 90. The tilt is not part of it.
                    fmt::print(
                        "Character {}: {} covers {}, which is in front of it. To see it:\n"
                        "  ./dev moves OUT.png {} static_idle --turn {:.0f}\n",
                        number, other.shape->Object().Name(), dome.shape->Object().Name(), number,
                        180 - std::atan2(toCamera.x, toCamera.z) / engine::DegreesToRadians);
                    return false;
                }
            }
    return true;
}
