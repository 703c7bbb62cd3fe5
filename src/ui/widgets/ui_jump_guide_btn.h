// Marks a button that is highlighted when the game has taken the player to its page. In templates,
// ButtonType is a number: 1 for the button that starts a level, 2 for the one that starts a duel.
#pragma once

#include "config/tables/enums.h"
#include "engine/scene/component.h"

class UIJumpGuideBtn : public engine::Component {
  public:
    Configs::GuideButton ButtonType = Configs::GuideButton::None;

    BOOST_DESCRIBE_CLASS(UIJumpGuideBtn, (engine::Component), (ButtonType), (), ())
};
