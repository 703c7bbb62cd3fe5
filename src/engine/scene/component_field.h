// Fields of components by name, for what moves them while the game runs: clips and timelines.
#pragma once

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

using FieldPointer = std::variant<std::monostate, bool*, float*, Vector2*, Vector3*, Color*>;

// Nothing when the class describes no field of that name, or one of another kind.
FieldPointer FindField(Component& component, std::string_view name);

struct ComponentField {
    std::string_view name;
    FieldPointer (*find)(Component&);
};

bool RegisterFields(const ComponentType& type, std::span<const ComponentField> fields);

template <class T>
std::span<const ComponentField> FieldsOf() {
    using namespace boost::describe;
    static const std::vector<ComponentField> fields = [] {
        std::vector<ComponentField> found;
        boost::mp11::mp_for_each<describe_members<T, mod_public | mod_inherited>>(
            [&]<class Member>(Member) {
                using Pointer = decltype(&(std::declval<T&>().*Member::pointer));
                if constexpr (boost::mp11::mp_contains<FieldPointer, Pointer>::value)
                    found.push_back({Member::name, [](Component& component) -> FieldPointer {
                                         return &(static_cast<T&>(component).*Member::pointer);
                                     }});
            });
        return found;
    }();
    return fields;
}

}  // namespace engine
