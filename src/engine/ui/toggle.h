// Something that is on or off.
#pragma once

#include "engine/ui/bound_call.h"
#include "engine/ui/widget.h"

namespace engine {

class Toggle : public Widget, public PointerClickHandler {
  public:
    bool isOn = false;
    Ref<Graphic> mark;  // shows while it is on
    Listeners<bool> onChanged{*this};
    std::vector<BoundCall> calls;

    // As a finger does it: tells the listeners if that changes it.
    void SetOn(bool on);

    void Show() override;
    void OnPointerClick(const PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(Toggle, (Widget), (isOn, mark, calls, SetOn), (), ())
};

}  // namespace engine
