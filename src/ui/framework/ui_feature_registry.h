// Hooks for a host that builds the views of panels itself or loads their dependencies first. The
// game sets none: all views are made from their templates.
#pragma once

#include <functional>
#include <string>

class UIView;

class UIFeatureRegistry {
  public:
    using Loaded = std::function<void(const std::string&)>;
    using Instantiation = std::function<UIView*(const std::string& path)>;
    using CustomLoader = std::function<void(const std::string& deps, Loaded loaded)>;
    using DependFix = std::function<void(const std::string& deps)>;

    // Sets the hooks. Each may be empty.
    static void Regist(Instantiation onInstantiate, CustomLoader customLoader,
                       DependFix onDependFixOnEditor);
    static void UnRegist();  // removes all hooks but the custom loader

    // Loads what a view depends on with the custom loader, then calls back. Without one, calls back
    // at once.
    static void LoadAsync(const std::string& path, const Loaded& callback);
    // Returns null if the view has to be built from its template.
    static UIView* Instantiate(const std::string& path);
    static void OnDependFixOnEditor(const std::string& deps);
};
