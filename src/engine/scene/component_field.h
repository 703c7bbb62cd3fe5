// Finds fields of components by name, if the class describes them with BOOST_DESCRIBE_CLASS.
// Templates read and copy these fields. Clips and timelines change them while the game runs.
#pragma once

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/files/records.h"
#include "engine/scene/component.h"
#include "engine/scene/template_reference.h"

namespace engine {

using FieldPointer = std::variant<std::monostate, bool*, float*, Vector2*, Vector3*, Color*>;

struct ComponentField {
    std::string_view name;
    FieldPointer (*find)(Component&);  // returns an empty pointer for unsupported types
    bool (*read)(RecordReader&, const Json&, Component&);
    void (*copy)(const Component& from, Component& to, TemplateCopy& copy);
    SceneObject* (*node)(Component&);  // the node that the field refers to, or null
};

bool RegisterFields(const ComponentType& type, std::span<const ComponentField> fields);
std::span<const ComponentField> FindFields(const ComponentType& type);
// Returns an empty pointer if the class does not describe such a field, or if a FieldPointer can't
// point to its type.
FieldPointer FindField(Component& component, std::string_view name);

template <class Field>
FieldPointer PointerTo(Field& field) {
    if constexpr (boost::mp11::mp_contains<FieldPointer, Field*>::value) return &field;
    return {};
}

template <class Field>
SceneObject* NodeOf(const Field& field) {
    if constexpr (std::is_same_v<Field, Ref<SceneObject>>)
        return field.Get();
    else if constexpr (requires { field->Object(); })
        return field ? &field->Object() : nullptr;
    return nullptr;
}

template <class T>
std::span<const ComponentField> FieldsOf() {
    using namespace boost::describe;
    static const std::vector<ComponentField> fields = [] {
        std::vector<ComponentField> found;
        boost::mp11::mp_for_each<describe_members<T, mod_public | mod_inherited>>(
            [&]<class Member>(Member) {
                found.push_back({Member::name,
                                 [](Component& component) {
                                     return PointerTo(static_cast<T&>(component).*Member::pointer);
                                 },
                                 [](RecordReader& reader, const Json& json, Component& component) {
                                     return reader.Read(
                                         json, static_cast<T&>(component).*Member::pointer);
                                 },
                                 [](const Component& from, Component& to, TemplateCopy& copy) {
                                     copy.Copy(static_cast<const T&>(from).*Member::pointer,
                                               static_cast<T&>(to).*Member::pointer);
                                 },
                                 [](Component& component) -> SceneObject* {
                                     return NodeOf(static_cast<T&>(component).*Member::pointer);
                                 }});
            });
        return found;
    }();
    return fields;
}

}  // namespace engine
