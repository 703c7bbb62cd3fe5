#include "sdk/core/module_register.h"

#include <algorithm>

#include "engine/engine.h"
#include "sdk/core/notification_center.h"

namespace sdk {

ModuleRegister& ModuleRegister::Service() {
    return engine::Engine::Part<ModuleRegister>();
}

void ModuleRegister::Register(ITovikModule& module) {
    if (!module.Identifier().empty() && !Get(module.Identifier())) registered_.push_back(&module);
}

void ModuleRegister::UnRegister(std::string_view identifier) {
    std::erase_if(registered_, [&](const engine::Ref<ITovikModule>& module) {
        return !module || module->Identifier() == identifier;
    });
}

ITovikModule* ModuleRegister::Get(std::string_view identifier) const {
    for (const engine::Ref<ITovikModule>& module : registered_)
        if (module && module->Identifier() == identifier) return module.Get();
    return nullptr;
}

void ModuleRegister::Setup() {
    if (setup_) return;
    std::vector<engine::Ref<ITovikModule>> modules = registered_;
    std::erase_if(modules, [](const auto& module) { return !module; });
    std::ranges::stable_sort(modules, std::greater(),
                             [](const auto& module) { return module->Level(); });
    for (const auto& module : modules)
        if (module) module->Setup();
    setup_ = true;
    NotificationCenter::Default().Post(NotificationSdkKeys::Initialize);
}

}  // namespace sdk
