// Lets a host build the views of panels in its own way, or load what they need before. Nobody does
// so far: every view is made of its template.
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

    // Each may be empty.
    static void Regist(Instantiation onInstantiate, CustomLoader customLoader,
                       DependFix onDependFixOnEditor);
    static void UnRegist();  // the loader stays

    // Without a loader there is nothing to wait for.
    static void LoadAsync(const std::string& path, const Loaded& callback);
    static UIView* Instantiate(const std::string& path);  // null: it takes the template
    static void OnDependFixOnEditor(const std::string& deps);
};
