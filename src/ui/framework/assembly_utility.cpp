#include "ui/framework/assembly_utility.h"

#include <fmt/format.h>

#include "engine/scene/component_list.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

const AssemblyUtility::Class* AssemblyUtility::FindClassByName(const std::string& className) {
    const Class* const found = engine::FindComponentType(className);
    if (!found) engine::Log::Error("UI", "未找到对应实现<{}>!!!", className);
    return found;
}

std::vector<const AssemblyUtility::Class*> AssemblyUtility::Find(
    bool (*fits)(const engine::Component&), const std::string& base,
    const std::string& errorFormat) {
    std::vector<const Class*> found;
    for (const Class* type : engine::AllComponentTypes())
        if (fits(*type->make())) found.push_back(type);
    if (found.empty() && !errorFormat.empty())
        engine::Log::Error("UI", "{}", fmt::format(fmt::runtime(errorFormat), base));
    return found;
}
