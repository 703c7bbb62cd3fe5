// An animated hand that shows the player how to swipe.
#pragma once

#include "engine/anim/animator.h"
#include "match_view/match_hud.h"

// When the hand swipes. The names are those of the clips of `wayAni`.
BOOST_DEFINE_ENUM_CLASS(HandRhythm, Draw,  // again and again
                        Wait,              // not yet: the hand rests at the start of the swipe
                        DrawOnce)          // now, and then the hand disappears

class UISwipCom : public engine::Component {
  public:
    engine::Ref<engine::Animator> showAni;  // turns the swipe into its direction
    engine::Ref<engine::Animator> wayAni;   // moves the hand along the swipe

    void SelectTip(SlideType type);
    // Does nothing if the hand already has this rhythm. A single swipe ends before the hand begins
    // to swipe again and again.
    void SetRhythm(HandRhythm rhythm);
    // Lets a hand that swipes again and again begin with a new swipe. Called when the hand appears:
    // players who wait for its next swipe to copy it would be late.
    void Restart();
    // Fits the length of the swipe to the screen. The match measures swipes in pixels, so a clear
    // needs a longer path on a small screen, and a drop a shorter one on a large screen.
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(UISwipCom, (engine::Component), (showAni, wayAni), (), ())

  private:
    static constexpr float ShortPath = 120, LongPath = 320;  // usual lengths, in canvas units

    bool isShort_ = false, isSmash_ = false;
};
