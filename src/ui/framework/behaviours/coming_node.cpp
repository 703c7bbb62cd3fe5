#include "ui/framework/behaviours/coming_node.h"

#include "engine/tasks/log.h"

void ComingNode::OnCreated() {
    canvasGroup_ = Object().Get<engine::CanvasGroup>();
    rectTransform_ = Object().Get<engine::Rectangle>();
    if (!canvasGroup_ || !rectTransform_)
        engine::Log::Error("UI", "CanvasGroup or RectTransform component is missing!");
}

void ComingNode::Stop() {
    moveTween_.Kill();
    fadeTween_.Kill();
}
