// Small components for templates.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

// Fits the node to the safe area of the screen, which no notch covers.
class SafeAreaAdapter : public engine::Component {
  public:
    void ApplySafeArea();

    void OnCreated() override { ApplySafeArea(); }
    BOOST_DESCRIBE_CLASS(SafeAreaAdapter, (engine::Component), (ApplySafeArea), (), ())
};

// Hides its child nodes when it is created.
class HideChildren : public engine::Component {
  public:
    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(HideChildren, (engine::Component), (), (), ())
};

// On the target of the system guide: a click there closes the guide and removes this component.
class UIExtraData : public engine::Component, public engine::PointerClickHandler {
  public:
    int guideId = 0;  // 0: the guide is closed

    void OnPointerClick(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(UIExtraData, (engine::Component), (guideId), (), ())
};

// On input fields, for platforms where the game has to open the keyboard. Does nothing here.
class WXInputFieldAdapter : public engine::Component {
  public:
    BOOST_DESCRIBE_CLASS(WXInputFieldAdapter, (engine::Component), (), (), ())
};
