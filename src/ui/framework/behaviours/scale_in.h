// Fades its node in while it grows to its normal size.
#pragma once

#include "ui/framework/behaviours/fade_in_behaviour.h"

class ScaleIn : public FadeInBehaviour {
  public:
    float fadeDuration = 0.3f;
    float animScale = 0.3f;  // scale at the start of the animation; 1: normal size

    void FadeIn() override;
    void Hide() override;
    BOOST_DESCRIBE_CLASS(ScaleIn, (FadeInBehaviour), (fadeDuration, animScale), (), ())
};
