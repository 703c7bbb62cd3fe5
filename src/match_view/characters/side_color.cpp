#include "match_view/characters/side_color.h"

#include "engine/draw/shapes.h"
#include "engine/scene/component_type.h"
#include "match_view/characters/role_appearance_ctrl.h"

COMPONENT(SideColor);

void SideColor::OnCreated() {
    const auto* character = Object().GetInParents<RoleAppearanceCtrl>();
    auto* const shape = Object().Get<engine::Shape>();
    if (character && shape && !character->IsHomeCourt()) shape->color = away;
}
