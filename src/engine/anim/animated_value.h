// Something of a node that curves can move, seen as up to four numbers.
#pragma once

#include <array>
#include <functional>
#include <string_view>

#include "engine/scene/scene_object.h"

namespace engine {

using Numbers = std::array<float, 4>;

struct AnimatedValue {
    Ref<Owner> owner;  // the node or one of its components
    std::function<Numbers()> read;
    std::function<void(const Numbers&)> write;
    bool isRotation = false;  // numbers of a quaternion
    int part = -1;            // the one number that is meant, or all

    // "position", "rotation", "scale", "active", "alpha", "Image.color", "position.x"; without
    // owner when the node has no such thing.
    static AnimatedValue Find(SceneObject& node, std::string_view property);
};

}  // namespace engine
