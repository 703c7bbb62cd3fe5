// An animated hand that shows the player how to swipe.
#pragma once

#include "engine/anim/animator.h"
#include "match_view/match_hud.h"

class UISwipCom : public engine::Component {
  public:
    engine::Ref<engine::Animator> showAni;

    void SelectTip(SlideType type);

    BOOST_DESCRIBE_CLASS(UISwipCom, (engine::Component), (showAni), (), ())
};
