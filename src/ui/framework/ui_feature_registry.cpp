/*
 * Keeps three optional hooks that UIMgr calls while it creates a panel and its view; where a hook
 * is null, UIMgr goes on without it.
 */
#include "ui/framework/ui_feature_registry.h"

#include "engine/engine.h"

namespace {

struct Hooks {
    UIFeatureRegistry::Instantiation onInstantiate;
    UIFeatureRegistry::CustomLoader customLoader;
    UIFeatureRegistry::DependFix onDependFixOnEditor;
};

Hooks& Get() {
    return engine::Engine::Part<Hooks>();
}

}  // namespace

void UIFeatureRegistry::Regist(Instantiation onInstantiate, CustomLoader customLoader,
                               DependFix onDependFixOnEditor) {
    // Replaces all three, so a null argument also clears the function that was set before.
    Get() = {std::move(onInstantiate), std::move(customLoader), std::move(onDependFixOnEditor)};
}

void UIFeatureRegistry::UnRegist() {
    Get().onInstantiate = nullptr;
    Get().onDependFixOnEditor = nullptr;
}

void UIFeatureRegistry::LoadAsync(const std::string& path, const Loaded& callback) {
    // The loader has to call `callback` even if it fails, because UIMgr builds the view only from
    // there.
    if (const CustomLoader& load = Get().customLoader) return load(path, callback);
    callback({});
}

UIView* UIFeatureRegistry::Instantiate(const std::string& path) {
    return Get().onInstantiate ? Get().onInstantiate(path) : nullptr;
}

void UIFeatureRegistry::OnDependFixOnEditor(const std::string& deps) {
    if (Get().onDependFixOnEditor) Get().onDependFixOnEditor(deps);
}
