// Draws the shadow of a player on the court. It is as long as the stance is wide, and darker below
// each foot that is on the ground. The component is on a node at the ground below the character.
#include "engine/draw/drawable.h"
#include "engine/draw/world_painter.h"
#include "engine/scene/component_type.h"
#include "match_view/characters/foot_steps.h"
#include "match_view/characters/role_appearance_ctrl.h"

using engine::Vector3;

class ActorShadow : public engine::Drawable {
  public:
    engine::Color color, footColor;

    void Draw(engine::WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(ActorShadow, (engine::Drawable), (color, footColor), (), ())
};
COMPONENT(ActorShadow);

namespace {

// All lengths are in metres.
constexpr float BodyRadius = 0.36f, FootRadius = 0.17f;
// The light comes from behind the opponent, from the left.
constexpr Vector3 Away{0.1f, 0, -0.08f};
// At this height above the ground, a foot has no shadow of its own.
constexpr float MaxFootHeight = 0.35f;

}  // namespace

void ActorShadow::Draw(engine::WorldPainter& painter) {
    const Vector3 ground = Transform().Position();
    const auto* const character = Object().GetInParents<RoleAppearanceCtrl>();
    const auto* const steps =
        character && character->actorGo ? character->actorGo->Get<FootSteps>() : nullptr;
    Vector3 left = ground, right = ground;
    if (steps && steps->feet.size() == 2 && steps->feet[0] && steps->feet[1]) {
        left = steps->feet[0]->Transform().Position();
        right = steps->feet[1]->Transform().Position();
        for (const Vector3& foot : {left, right}) {
            const float share = 1 - engine::Clamp01((foot.y - ground.y) / MaxFootHeight);
            painter.Ellipse({foot.x, ground.y, foot.z}, {FootRadius, 0, 0}, {0, 0, FootRadius},
                            footColor.WithAlpha(footColor.a * share), footColor.WithAlpha(0));
        }
        left.y = right.y = ground.y;
    }
    const Vector3 half = (right - left) * 0.5f;
    const float length = engine::Length(half);
    const Vector3 along = length > 0.01f ? half * (1 / length) : Vector3{1, 0, 0};
    painter.Ellipse(engine::Lerp(left, right, 0.5f) + Away, along * (length + BodyRadius),
                    Vector3{-along.z, 0, along.x} * BodyRadius, color, color.WithAlpha(0));
}
