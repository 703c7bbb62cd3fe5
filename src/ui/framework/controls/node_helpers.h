// Small components that templates add to their nodes.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

// Fits its node to the safe area of the screen: the part that is not covered by a notch.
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

// A guide highlights a button and tells the player to press it (see UISystemGuide). This component
// is added to the highlighted button. A click closes the guide and removes this component.
class UIExtraData : public engine::Component, public engine::PointerClickHandler {
  public:
    int guideId = 0;  // 0: the guide is closed

    void OnPointerClick(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(UIExtraData, (engine::Component), (guideId), (), ())
};

// Marks input fields for platforms on which the game itself has to open the keyboard. Does nothing
// on this platform.
class WXInputFieldAdapter : public engine::Component {
  public:
    BOOST_DESCRIBE_CLASS(WXInputFieldAdapter, (engine::Component), (), (), ())
};
