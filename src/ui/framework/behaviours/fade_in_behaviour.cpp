#include "ui/framework/behaviours/fade_in_behaviour.h"

#include "engine/tasks/log.h"

void FadeInBehaviour::OnCreated() {
    canvasGroup_ = Object().Get<engine::CanvasGroup>();
    rectTransform_ = Object().Get<engine::Rectangle>();
    if (!canvasGroup_ || !rectTransform_)
        engine::Log::Error("UI", "CanvasGroup or RectTransform component is missing!");
}

void FadeInBehaviour::Stop() {
    moveTween_.Kill();
    fadeTween_.Kill();
}
