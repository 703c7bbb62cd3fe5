// Fades its node in while it slides up into place, and out the same way. Time that stands still
// does not hold it.
#pragma once

#include "engine/anim/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rectangle.h"

class FadeInFromBottom : public engine::Component {
  public:
    engine::Vector2 offset{0, 120};
    bool isDefaultFadeIn = true;  // whenever it is enabled
    float delayTime = 0.1f;       // before either way begins

    void FadeIn();
    void FadeOut();
    void Hide();  // at once

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    BOOST_DESCRIBE_CLASS(FadeInFromBottom, (engine::Component),
                         (offset, isDefaultFadeIn, delayTime, FadeIn, FadeOut, Hide), (), ())

  private:
    void Slide(engine::Vector2 way, float alpha);
    void Stop();

    engine::Ref<engine::CanvasGroup> canvasGroup_;
    engine::Ref<engine::Rectangle> rectTransform_;
    engine::Vector2 baseAnchoredPosition_;
    bool isHideState_ = false;  // or on its way there
    engine::Tween moveTween_, fadeTween_;
};
