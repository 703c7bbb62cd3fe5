// A line in the HUD with the height of the shuttle, for tuning its flight.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "match/fix/fix64.h"

class RVDebugTips : public engine::BoundComponent {
  public:
    void SetBadmintonHeight(Fix64 height) {
        badmintonHeight->text = "羽毛球高度：" + height.ToString();
    }
    BOOST_DESCRIBE_CLASS(RVDebugTips, (engine::Component), (), (), ())

  private:
    NODES(engine::Text, badmintonHeight);
};
