// The marks around the shuttle that tell the player when to swipe. Each is a ring that shrinks
// until the best moment, and an arrow in the direction of the swipe: down for a smash, up for a
// clear or drop. While the player can choose between them, the smash ring has both arrows, and the
// one that points up is smaller. The ring then stays closed, because it is time for both swipes.
#pragma once

#include "engine/anim/animator.h"
#include "engine/ui/image.h"
#include "match/rally/swipe_timing.h"

class UISmashTips : public engine::Component {
  public:
    engine::Ref<engine::Image> circle;  // the ring for a smash
    // Replaces the ring while it bursts after a jump smash: a thin line, which asks for no swipe.
    engine::AssetRef<engine::Sprite> burst;
    engine::Ref<engine::Rectangle> downArrow;
    engine::Ref<engine::Rectangle> upMark;  // for a clear or drop: the arrow and the ring
    engine::Ref<engine::Rectangle> upArrow;
    engine::Ref<engine::Animator> upRing;  // its clip "CloseIn" lets the ring shrink
    engine::Color flySmashColor;
    float minCircleScale = 0.6f, maxCircleScale = 1.3f;
    float total2MinTime = 0.3f, total2MaxTime = 0.3f;  // seconds to shrink and to grow the circle

    // If isOpen is true, the marks appear whenever the player should swipe. If not, they stay
    // hidden.
    void OpenCircle(bool isOpen);
    void DoFlySmashEffect();
    void UpdateTime(float time);

    BOOST_DESCRIBE_CLASS(UISmashTips, (engine::Component),
                         (circle, burst, downArrow, upMark, upArrow, upRing, flySmashColor,
                          minCircleScale, maxCircleScale, total2MinTime, total2MaxTime),
                         (), ())

  private:
    enum class Phase { Waiting, ClosingIn, Opening, StayingClosed };

    // Shows one ring at most, and the arrows for all swipes that are possible now. After the swipe,
    // the smash ring stays until the hit, but without an arrow.
    void Show(SwipeMark ring, bool isDownShown, bool isUpShown);
    // Makes the arrow that points up small while the smash ring is lit. Then it grows.
    void ScaleUpArrow(bool isSmashRingLit, float time);
    // Closes the smash ring, if it is open, until the next shuttle. Called while the arrow up is
    // beside it. If the ring opened and closed again, players who wait for this arrow would not
    // know when to swipe.
    void StayClosed();
    float GetScale(bool isAbove, bool isBadShot, float time);

    bool isOpenCircle_ = false;
    Phase phase_ = Phase::Waiting;
    float curTime_ = 0;
    float darkTime_ = 1;  // seconds since the smash ring was lit
};
