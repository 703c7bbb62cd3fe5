// Notifies listeners of each click on its node, and passes the click on to the node below. The node
// also needs a HitTarget.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

class ClickThrough : public engine::Component, public engine::PointerClickHandler {
  public:
    engine::Signal<> onClick;

    void OnPointerClick(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(ClickThrough, (engine::Component), (), (), ())
};
