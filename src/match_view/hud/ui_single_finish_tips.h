// Shows why a rally is over. If the shuttle has landed outside, the sign is at this place. If it
// has not crossed the net, the sign is above its hitter.
#pragma once

#include "engine/ui/rectangle.h"

enum class EndReasonType;

class UISingleFinishTips : public engine::Component {
  public:
    // The signs for "out of bounds" and "into the net".
    engine::Ref<engine::SceneObject> outTips, inTips;

    // Shows the sign for this reason. Most reasons have none.
    void SingleFinishTips(EndReasonType type);
    void Ready();  // hides the signs for the next rally

    BOOST_DESCRIBE_CLASS(UISingleFinishTips, (engine::Component), (outTips, inTips), (), ())

  private:
    void Show(bool isOut, bool isNet);
    void RefreshPos(engine::Vector3 position);
};
