// Marks a button that can be highlighted after a jump to its page. Templates use numbers: 1 starts
// a level, 2 a duel.
#pragma once

#include "config/tables/enums.h"
#include "engine/scene/component.h"

class UIJumpGuideBtn : public engine::Component {
  public:
    Configs::GuideButton ButtonType = Configs::GuideButton::None;

    BOOST_DESCRIBE_CLASS(UIJumpGuideBtn, (engine::Component), (ButtonType), (), ())
};
