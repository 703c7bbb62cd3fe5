// Says, where the shuttle came down, why a rally is over.
#pragma once

#include "engine/ui/rectangle.h"

enum class EndReasonType;

class UISingleFinishTips : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> outTips, inTips;  // beyond the lines; into the net

    // Nothing for a fair point.
    void SingleFinishTips(EndReasonType type);
    void Ready();  // the next rally

    BOOST_DESCRIBE_CLASS(UISingleFinishTips, (engine::Component), (outTips, inTips), (), ())

  private:
    void Show(bool isOut, bool isNet);
    void RefreshPos();
};
