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
    static void UnRegist();  // keeps the custom loader

    // Calls back at once if there is no custom loader.
    static void LoadAsync(const std::string& path, const Loaded& callback);
    static UIView* Instantiate(const std::string& path);  // null: use the template
    static void OnDependFixOnEditor(const std::string& deps);
};
