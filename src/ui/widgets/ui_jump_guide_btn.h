// Marks a button at which a jump can point once its page is open; templates give the number: 1
// starts a level, 2 a duel.
#pragma once

#include "config/tables/enums.h"
#include "engine/scene/component.h"

class UIJumpGuideBtn : public engine::Component {
  public:
    Configs::GuideButton ButtonType = Configs::GuideButton::None;

    BOOST_DESCRIBE_CLASS(UIJumpGuideBtn, (engine::Component), (ButtonType), (), ())
};
