// Small things that templates say about their nodes.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

// Keeps the node within the part of the screen that no notch covers: a rectangle of that size, in
// the middle.
class SafeAreaAdapter : public engine::Component {
  public:
    void ApplySafeArea();

    void OnCreated() override { ApplySafeArea(); }
    BOOST_DESCRIBE_CLASS(SafeAreaAdapter, (engine::Component), (ApplySafeArea), (), ())
};

// Its children sleep until somebody wakes them.
class HideChildren : public engine::Component {
  public:
    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(HideChildren, (engine::Component), (), (), ())
};

// On what the system guide points at: a click there ends the guide, and this.
class UIExtraData : public engine::Component, public engine::PointerClickHandler {
  public:
    int guideId = 0;  // above 0 while the guide waits

    void OnPointerClick(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(UIExtraData, (engine::Component), (guideId), (), ())
};

// On an input field: for platforms whose keyboard has to be asked for. Here it comes by itself.
class WXInputFieldAdapter : public engine::Component {
  public:
    BOOST_DESCRIBE_CLASS(WXInputFieldAdapter, (engine::Component), (), (), ())
};
