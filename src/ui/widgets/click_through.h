// Hears every tap on what it covers, and lets it through to what lies next below, as if
// it were not there. It needs a HitTarget on its node.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

class ClickThrough : public engine::Component, public engine::PointerClickHandler {
  public:
    engine::Signal<> onClick;

    void OnPointerClick(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(ClickThrough, (engine::Component), (), (), ())
};
