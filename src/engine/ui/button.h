// Something to press.
//
//   button.onClick.Add(panel.GetLife(), [&panel] { panel.Close(); });
#pragma once

#include "engine/scene/component_call.h"
#include "engine/ui/widget.h"

namespace engine {

// What a template binds to a click: a method of the components on a node.
struct BoundCall {
    Ref<SceneObject> target;
    std::string method;
    CallArgument argument;
};
BOOST_DESCRIBE_STRUCT(BoundCall, (), (target, method, argument))

class Button : public Widget, public PointerClickHandler {
  public:
    Listeners<> onClick;
    std::vector<BoundCall> calls;  // come before the listeners

    // As a finger does it, if the button may be used.
    void Click();

    void OnPointerClick(const PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(Button, (Widget), (calls, Click), (), ())
};

}  // namespace engine
