#include "match_view/characters/limb_reach.h"

#include "engine/scene/component_type.h"

COMPONENT(LimbReach);

// Moves the hand without storing its old position, because the animation places the hands again in
// each frame.
void LimbReach::Solve() {
    if (!tip || !target || weight <= 0) return;
    engine::Transform& hand = tip->Transform();
    const engine::Transform& goal = target->Transform();
    const float share = engine::Clamp01(weight);
    const engine::Quaternion turn = Nlerp(hand.Rotation(), goal.Rotation(), share);
    hand.SetPosition(engine::Lerp(hand.Position(), goal.Position(), share));
    hand.SetRotation(turn);
}
