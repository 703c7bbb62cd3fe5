#include "ui/framework/behaviours/fade_in_from_bottom.h"

#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"

COMPONENT(FadeInFromBottom);

void FadeInFromBottom::OnCreated() {
    FadeInBehaviour::OnCreated();
    if (canvasGroup_ && rectTransform_) baseAnchoredPosition_ = rectTransform_->anchoredPosition;
}

void FadeInFromBottom::FadeIn() {
    Hide();
    isHideState_ = false;
    if (isOpaque && canvasGroup_) canvasGroup_->alpha = 1;
    Slide(offset, 1);
}

void FadeInFromBottom::FadeOut() {
    if (isHideState_) return;
    isHideState_ = true;
    Stop();
    Slide(offset * -1, 0);
}

void FadeInFromBottom::Hide() {
    isHideState_ = true;
    Stop();
    if (rectTransform_) rectTransform_->anchoredPosition = baseAnchoredPosition_ - offset;
    if (canvasGroup_) canvasGroup_->alpha = 0;
}

void FadeInFromBottom::Slide(engine::Vector2 distance, float alpha) {
    if (!canvasGroup_ || !rectTransform_) return;
    constexpr float FadeDuration = 0.15f;
    const engine::Vector2 target = rectTransform_->anchoredPosition + distance;
    moveTween_ = TweenAnchoredPosition(rectTransform_, target, FadeDuration);
    fadeTween_ = TweenAlpha(canvasGroup_, alpha, FadeDuration);
    for (const engine::Tween& tween : {moveTween_, fadeTween_})
        tween.Eased(engine::Ease::OutCirc).Delayed(delayTime).Unscaled();
}
