// Reports every click on its node, and also passes it on to the node behind. Needs a HitTarget on
// its node.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

class ClickThrough : public engine::Component, public engine::PointerClickHandler {
  public:
    engine::Signal<> onClick;

    void OnPointerClick(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(ClickThrough, (engine::Component), (), (), ())
};
