// A lock in front of something that the player cannot use yet. When it is unlocked, the lock shakes
// for a moment and disappears.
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
