// Optional functions with which a program can create the views of panels itself, or load the assets
// of a view before it opens. The game sets none of them: it creates all views from their templates.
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

    // Sets the functions. Each of them may be null.
    static void Regist(Instantiation onInstantiate, CustomLoader customLoader,
                       DependFix onDependFixOnEditor);
    static void UnRegist();  // removes all functions except `customLoader`

    // Loads the assets of a view with the function `customLoader`, then calls `callback`. Without a
    // `customLoader`, calls `callback` at once.
    static void LoadAsync(const std::string& path, const Loaded& callback);
    // Returns null if the view has to be built from its template.
    static UIView* Instantiate(const std::string& path);
    static void OnDependFixOnEditor(const std::string& deps);
};
