// A button:
//
//   button.onClick.Add(panel.GetLife(), [&panel] { panel.Close(); });
#pragma once

#include "engine/ui/bound_call.h"
#include "engine/ui/widget.h"

namespace engine {

class Button : public Widget, public PointerClickHandler {
  public:
    Listeners<> onClick{*this};
    std::vector<BoundCall> calls;  // methods to call at a click, before the listeners

    // Acts like a click by the player: does nothing unless the button is interactable.
    void Click();

    void OnPointerClick(const PointerEvent&) override { Click(); }
    BOOST_DESCRIBE_CLASS(Button, (Widget), (calls, Click), (), ())
};

}  // namespace engine
