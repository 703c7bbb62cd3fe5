/*
 * Turns the name of a property into two functions that read and write it as up to four floats, so
 * that animations need not know its type. Find() first splits off a single part such as ".x", then
 * tries the properties of the node itself, and finally the fields of its components. The functions
 * refer directly to the node or component, so they must not be called once `owner` is gone. A
 * result without an owner means that nothing was found.
 */
#include "engine/anim/animated_value.h"

#include <algorithm>
#include <bit>

#include "engine/scene/component_field.h"

namespace engine {
namespace {

// The floats of a value of type T: three for a Vector3, four for a Quaternion or a Color.
template <class T>
using Floats = std::array<float, sizeof(T) / sizeof(float)>;

// Wraps a typed getter and setter. A bool becomes one number, 0 or 1, and is true again from 0.5;
// other types are copied bit by bit as floats, and numbers that the type does not use stay 0.
template <class T>
AnimatedValue Make(const Ref<Owner>& owner, std::function<T()> get, std::function<void(T)> set) {
    AnimatedValue value;
    value.owner = owner;
    value.isRotation = std::is_same_v<T, Quaternion>;
    value.count = std::is_same_v<T, bool> ? 1 : static_cast<int>(Floats<T>{}.size());
    value.read = [get = std::move(get)] {
        Numbers numbers{};
        const T now = get();
        if constexpr (std::is_same_v<T, bool>)
            numbers[0] = now;
        else
            std::ranges::copy(std::bit_cast<Floats<T>>(now), numbers.begin());
        return numbers;
    };
    value.write = [set = std::move(set)](const Numbers& numbers) {
        if constexpr (std::is_same_v<T, bool>) {
            set(numbers[0] >= 0.5f);
        } else {
            Floats<T> floats;
            std::copy_n(numbers.begin(), floats.size(), floats.begin());
            set(std::bit_cast<T>(floats));
        }
    };
    return value;
}

AnimatedValue FindOnNode(SceneObject& node, std::string_view name) {
    Transform& transform = node.Transform();
    if (name == "position")
        return Make<Vector3>(
            &node, [&] { return transform.LocalPosition(); },
            [&](Vector3 value) { transform.SetLocalPosition(value); });
    if (name == "scale")
        return Make<Vector3>(
            &node, [&] { return transform.LocalScale(); },
            [&](Vector3 value) { transform.SetLocalScale(value); });
    // Four numbers that were interpolated separately need not form a unit quaternion. Nlerp() of
    // the value with itself normalizes it.
    if (name == "rotation")
        return Make<Quaternion>(
            &node, [&] { return transform.LocalRotation(); },
            [&](Quaternion value) { transform.SetLocalRotation(Nlerp(value, value, 0)); });
    if (name == "active")
        return Make<bool>(
            &node, [&] { return node.ActiveSelf(); },
            [&](bool value) {
                // Animations may write the same state repeatedly, so SetActive() is only called
                // for a real change.
                if (value != node.ActiveSelf()) node.SetActive(value);
            });
    return {};
}

// Finds a field of the node's components. The name is "Type.field", or only "field" for the first
// component that has such a field.
AnimatedValue FindOnComponents(SceneObject& node, std::string_view name) {
    // "Image.color" gives the type "Image" and the field "color"; "alpha" gives an empty type,
    // which matches every component.
    const std::size_t dot = name.find('.');
    const std::string_view type = name.substr(0, dot == name.npos ? 0 : dot);
    const std::string_view field = name.substr(dot == name.npos ? 0 : dot + 1);
    for (auto& component : node.Components()) {
        if (!type.empty() && component->Type().name != type) continue;
        AnimatedValue found = std::visit(
            [&]<class Pointer>(Pointer pointer) -> AnimatedValue {
                // FindField() returns a variant. An alternative that is not a pointer means that
                // this component has no usable field, and the search goes on with the next one.
                if constexpr (std::is_pointer_v<Pointer>) {
                    using T = std::remove_pointer_t<Pointer>;
                    return Make<T>(
                        component.get(), [pointer] { return *pointer; },
                        [pointer](T value) { *pointer = value; });
                } else {
                    return {};
                }
            },
            FindField(*component, field));
        if (found.owner) return found;
    }
    return {};
}

}  // namespace

AnimatedValue AnimatedValue::Find(SceneObject& node, std::string_view property) {
    int part = -1;
    // For "Image.color.a", the letter is at index 7, and 7 % 4 = 3 selects the fourth number of
    // "Image.color".
    if (property.size() > 2 && property[property.size() - 2] == '.') {
        const std::size_t index = std::string_view("xyzwrgba").find(property.back());
        if (index != std::string_view::npos) {
            part = static_cast<int>(index % 4);
            property.remove_suffix(2);
        }
    }
    AnimatedValue found = FindOnNode(node, property);
    if (!found.owner) found = FindOnComponents(node, property);
    // Also rejects a part of an unknown property, whose count is 0.
    if (part >= found.count) return {};  // such as "position.w"
    found.part = part;
    return found;
}

}  // namespace engine
