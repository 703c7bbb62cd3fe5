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

FieldPointer FindField(Component& component, std::string_view name) {
    const auto found = AllFields().find(&component.Type());
    if (found != AllFields().end())
        for (const ComponentField& field : found->second)
            if (field.name == name) return field.find(component);
    return {};
}

}  // namespace engine
