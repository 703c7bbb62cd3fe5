// A switch that is on or off.
#pragma once

#include "engine/ui/bound_call.h"
#include "engine/ui/widget.h"

namespace engine {

class Toggle : public Widget, public PointerClickHandler {
  public:
    bool isOn = false;
    Ref<Graphic> mark;  // visible while the toggle is on
    Listeners<bool> onChanged{*this};
    std::vector<BoundCall> calls;

    // Sets isOn and calls the listeners if it has changed.
    void SetOn(bool on);

    void Show() override;
    void OnPointerClick(const PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(Toggle, (Widget), (isOn, mark, calls, SetOn), (), ())
};

}  // namespace engine
