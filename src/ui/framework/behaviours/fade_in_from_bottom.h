// Fades its node in while it slides up, and out while it slides down again. It runs in real time,
// also while the game is paused.
#pragma once

#include "ui/framework/behaviours/fade_in_behaviour.h"

class FadeInFromBottom : public FadeInBehaviour {
  public:
    engine::Vector2 offset{0, 120};
    bool isOpaque = false;  // slides in without fading, to cover what is behind it at once

    void FadeIn() override;
    void FadeOut();
    void Hide() override;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(FadeInFromBottom, (FadeInBehaviour), (offset, isOpaque, FadeOut), (), ())

  private:
    void Slide(engine::Vector2 distance, float alpha);

    engine::Vector2 baseAnchoredPosition_;
    bool isHideState_ = false;  // hidden, or fading out
};
