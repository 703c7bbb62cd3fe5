// The lock of something that cannot be used yet, which shakes when somebody tries.
#pragma once

#include "engine/anim/animator.h"
#include "ui/framework/controls/ui_control.h"

class UILockedAnim : public engine::Component, public IWidget {
  public:
    engine::Ref<engine::Animator> lockedAnimator;

    bool IsPlaying() const { return isPlaying_; }
    void Play();  // for a second; then it is gone
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }  // without an animation
    BOOST_DESCRIBE_CLASS(UILockedAnim, (engine::Component, IWidget),
                         (lockedAnimator, Play, Show, Hide), (), ())

  private:
    void SetShown(bool shown);

    bool isPlaying_ = false;
};
