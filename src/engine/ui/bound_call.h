// What a template binds to a widget: a method of the components on some node.
//
//   Button calls=[{target: @, method: "OnClose"}]
#pragma once

#include "engine/scene/component_call.h"
#include "engine/scene/scene_object.h"

namespace engine {

struct BoundCall {
    Ref<SceneObject> target;
    std::string method;
    CallArgument argument;  // none: what the widget has to say, such as its new value
};
BOOST_DESCRIBE_STRUCT(BoundCall, (), (target, method, argument))

void CallBound(const std::vector<BoundCall>& calls, const CallArgument& news = {});

}  // namespace engine
