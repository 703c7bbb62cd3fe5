// The base class of behaviours that fade a node in while they move or scale it.
#pragma once

#include "engine/anim/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rectangle.h"
#include "ui/framework/controls/ui_control.h"

class FadeInBehaviour : public engine::Component, public IWidget {
  public:
    bool isDefaultFadeIn = true;  // fades in each time the node is shown
    float delayTime = 0.1f;       // seconds before the animation begins

    virtual void FadeIn() = 0;
    virtual void Hide() = 0;  // hides the node at once, without an animation

    void OnCreated() override;
    void OnEnabled() override {
        if (isDefaultFadeIn) FadeIn();
    }
    void OnDisabled() override { Stop(); }
    BOOST_DESCRIBE_CLASS(FadeInBehaviour, (engine::Component, IWidget),
                         (isDefaultFadeIn, delayTime, FadeIn, Hide), (), ())

  protected:
    // Stops the animations. The node keeps its current position, size and transparency.
    void Stop();

    engine::Ref<engine::CanvasGroup> canvasGroup_;
    engine::Ref<engine::Rectangle> rectTransform_;
    engine::Tween moveTween_, fadeTween_;
};
