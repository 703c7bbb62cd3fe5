#include "match_view/characters/limb_reach.h"

#include "engine/scene/component_type.h"

COMPONENT(LimbReach);

// Every movement places the hands anew in each frame: there is nothing to take back.
void LimbReach::Solve() {
    if (!tip || !target || weight <= 0) return;
    engine::Transform& hand = tip->Transform();
    const engine::Transform& goal = target->Transform();
    const float share = engine::Clamp01(weight);
    const engine::Quaternion turn = Nlerp(hand.Rotation(), goal.Rotation(), share);
    hand.SetPosition(engine::Lerp(hand.Position(), goal.Position(), share));
    hand.SetRotation(turn);
}
