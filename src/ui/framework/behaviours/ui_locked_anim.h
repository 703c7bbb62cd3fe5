// A lock on something that the player cannot use yet. It shakes when the player taps it.
#pragma once

#include "engine/anim/animator.h"
#include "ui/framework/controls/ui_control.h"

class UILockedAnim : public engine::Component, public IWidget {
  public:
    engine::Ref<engine::Animator> lockedAnimator;

    bool IsPlaying() const { return isPlaying_; }
    void Play();  // shakes for one second, then hides
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }  // hides without shaking
    BOOST_DESCRIBE_CLASS(UILockedAnim, (engine::Component, IWidget),
                         (lockedAnimator, Play, Show, Hide), (), ())

  private:
    void SetShown(bool shown);

    bool isPlaying_ = false;
};
