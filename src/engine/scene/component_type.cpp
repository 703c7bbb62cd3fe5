/*
 * Maps class names to component types. The map is ordered by name, which gives AllComponentTypes()
 * its sorted result.
 */
#include "engine/scene/component_type.h"

#include <map>

#include "engine/scene/component_list.h"

namespace engine {
namespace {

std::map<std::string_view, const ComponentType*>& Types() {
    static std::map<std::string_view, const ComponentType*> types;
    return types;
}

}  // namespace

// The key is a view of type.name, so the type must outlive the map. If the name is taken, the
// first type stays and the result is false.
bool Register(const ComponentType& type) {
    return Types().emplace(type.name, &type).second;
}

const ComponentType* FindComponentType(std::string_view name) {
    const auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> AllComponentTypes() {
    std::vector<const ComponentType*> all;
    for (const auto& [name, type] : Types()) all.push_back(type);
    return all;
}

}  // namespace engine
