// Shows why a rally is over, at the place where the shuttle landed. If the opponent has hit the
// net, the sign is above the opponent instead: the shuttle then lands behind the net, where the
// camera often shows the player, who would take the mistake for their own.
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
    void RefreshPos(bool isAboveOpponent);
};
