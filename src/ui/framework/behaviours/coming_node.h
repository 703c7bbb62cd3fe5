// What the behaviours share that let a node come: it fades in while something else happens to it.
#pragma once

#include "engine/anim/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rectangle.h"
#include "ui/framework/controls/ui_control.h"

class ComingNode : public engine::Component, public IWidget {
  public:
    bool isDefaultFadeIn = true;  // whenever it is enabled
    float delayTime = 0.1f;       // before anything begins

    virtual void FadeIn() = 0;
    virtual void Hide() = 0;  // at once

    void OnCreated() override;
    void OnEnabled() override {
        if (isDefaultFadeIn) FadeIn();
    }
    void OnDisabled() override { Stop(); }
    BOOST_DESCRIBE_CLASS(ComingNode, (engine::Component, IWidget),
                         (isDefaultFadeIn, delayTime, FadeIn, Hide), (), ())

  protected:
    // What runs is left where it is.
    void Stop();

    engine::Ref<engine::CanvasGroup> canvasGroup_;
    engine::Ref<engine::Rectangle> rectTransform_;
    engine::Tween moveTween_, fadeTween_;
};
