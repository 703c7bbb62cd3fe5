// A method call that a template adds to a widget. When the player uses the widget, the method is
// called on those components of the target node that have it:
//
//   Button calls=[{target: @, method: "OnClose"}]
#pragma once

#include "engine/scene/component_call.h"
#include "engine/scene/scene_object.h"

namespace engine {

struct BoundCall {
    Ref<SceneObject> target;
    std::string method;
    CallArgument argument;  // empty: the call passes the widget's new value
};
BOOST_DESCRIBE_STRUCT(BoundCall, (), (target, method, argument))

// Makes the calls. A call that has no argument passes `newValue`, the new value of the widget.
void CallBound(const std::vector<BoundCall>& calls, const CallArgument& newValue = {});

}  // namespace engine
