// A property of a node that curves can change, read and written as up to four numbers.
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
    bool isRotation = false;  // true: the numbers are a quaternion
    int part = -1;            // index of the only animated number; -1: all

    // Finds a property such as "position", "rotation", "scale", "active", "alpha", "Image.color" or
    // "position.x". The result has no owner if the node has no such property.
    static AnimatedValue Find(SceneObject& node, std::string_view property);
};

}  // namespace engine
