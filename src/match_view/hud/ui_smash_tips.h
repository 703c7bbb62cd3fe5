// A circle around a high shuttle, which tells the player that a smash is possible. The circle
// shrinks until the best moment for the smash.
#pragma once

#include "engine/ui/image.h"

class UISmashTips : public engine::Component {
  public:
    engine::Ref<engine::Image> circle;
    engine::Color flySmashColor;
    float minCircleScale = 0.6f, maxCircleScale = 1.3f;
    float total2MinTime = 0.3f, total2MaxTime = 0.3f;  // seconds to shrink and to grow the circle

    // If isOpen is true, the circle appears whenever the player can smash. If not, it stays hidden.
    void OpenCircle(bool isOpen);
    void DoFlySmashEffect();
    void UpdateTime(float time);

    BOOST_DESCRIBE_CLASS(UISmashTips, (engine::Component),
                         (circle, flySmashColor, minCircleScale, maxCircleScale, total2MinTime,
                          total2MaxTime),
                         (), ())

  private:
    enum class Phase { Waiting, ClosingIn, Opening };

    float GetScale(bool isAbove, bool isBadShot, float time);

    bool isOpenCircle_ = false;
    Phase phase_ = Phase::Waiting;
    float curTime_ = 0;
};
