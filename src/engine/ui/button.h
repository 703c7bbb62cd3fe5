// Something to press.
//
//   button.onClick.Add(panel.GetLife(), [&panel] { panel.Close(); });
#pragma once

#include "engine/ui/bound_call.h"
#include "engine/ui/widget.h"

namespace engine {

class Button : public Widget, public PointerClickHandler {
  public:
    Listeners<> onClick{*this};
    std::vector<BoundCall> calls;  // come before the listeners

    // As a finger does it, if the button may be used.
    void Click();
    // It does something else from now on: the second of two quick taps is not meant for it.
    void Renew();

    void OnPointerClick(const PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(Button, (Widget), (calls, Click), (), ())

  private:
    double seenFrom_ = 0;
};

}  // namespace engine
