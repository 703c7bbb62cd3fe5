// A property of a node that animation curves can change. It is read and written as up to four
// numbers.
#pragma once

#include <array>
#include <functional>
#include <string_view>

#include "engine/scene/scene_object.h"

namespace engine {

using Numbers = std::array<float, 4>;

struct AnimatedValue {
    Ref<Owner> owner;  // the node or component that has the property
    std::function<Numbers()> read;
    std::function<void(const Numbers&)> write;
    bool isRotation = false;  // true: the numbers are a quaternion
    int count = 0;            // the number of numbers, such as 3 for a position
    int part = -1;            // only the number with this index is animated; -1: all are

    // Finds a property such as "position", "rotation", "scale", "active", "alpha", "Image.color" or
    // "position.x". The result has no owner if the node has no such property.
    static AnimatedValue Find(SceneObject& node, std::string_view property);
};

}  // namespace engine
