/*
 * Keeps the field tables of component classes and finds fields in them by name. The tables are
 * keyed by the address of the ComponentType, so lookups need the same object that was registered.
 */
#include "engine/scene/component_field.h"

#include <map>

namespace engine {
namespace {

std::map<const ComponentType*, std::span<const ComponentField>>& AllFields() {
    static std::map<const ComponentType*, std::span<const ComponentField>> fields;
    return fields;
}

}  // namespace

bool RegisterFields(const ComponentType& type, std::span<const ComponentField> fields) {
    return AllFields().emplace(&type, fields).second;
}

std::span<const ComponentField> FindFields(const ComponentType& type) {
    const auto found = AllFields().find(&type);
    return found == AllFields().end() ? std::span<const ComponentField>() : found->second;
}

// The table belongs to the class, so find() applies its entry to this component. The pointer leads
// into the component and must not outlive it.
FieldPointer FindField(Component& component, std::string_view name) {
    for (const ComponentField& field : FindFields(component.Type()))
        if (field.name == name) return field.find(component);
    return {};
}

}  // namespace engine
