#include "ui/framework/behaviours/scale_in.h"

#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"

COMPONENT(ScaleIn);

void ScaleIn::Hide() {
    Stop();
    if (!canvasGroup_ || !rectTransform_) return;
    Transform().SetLocalScale({animScale, animScale, animScale});
    canvasGroup_->alpha = 0;
}

void ScaleIn::FadeIn() {
    Hide();
    if (!canvasGroup_ || !rectTransform_) return;
    moveTween_ = TweenScale(this, 1, fadeDuration).Eased(engine::Ease::OutBack).Delayed(delayTime);
    fadeTween_ =
        TweenAlpha(canvasGroup_, 1, fadeDuration).Eased(engine::Ease::OutCirc).Delayed(delayTime);
}
