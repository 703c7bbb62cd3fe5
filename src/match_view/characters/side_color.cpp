// Gives the shape on its node another colour on the opponent's side, so that players with the same
// clothes can be told apart.
#include "engine/draw/gradient.h"
#include "engine/draw/shapes.h"
#include "engine/scene/component_type.h"
#include "match_view/characters/role_appearance_ctrl.h"

class SideColor : public engine::Component {
  public:
    engine::Color away;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(SideColor, (engine::Component), (away), (), ())
};
COMPONENT(SideColor);

void SideColor::OnCreated() {
    const auto* character = Object().GetInParents<RoleAppearanceCtrl>();
    auto* const shape = Object().Get<engine::Shape>();
    if (character && shape && !character->IsHomeCourt()) shape->color = away;
}
