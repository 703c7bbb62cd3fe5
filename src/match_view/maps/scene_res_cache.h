// Loads the battle scenes. One scene is open at a time. The assets of the two scenes before it are
// kept, so that these scenes open faster again.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/scene.h"

class SceneResCache : public engine::Owner {
  public:
    using Callback = std::function<void(engine::Scene*)>;
    static constexpr std::size_t capacity = 2;

    // Unloads the current scene first. Calls back with the new scene, which is active then, or with
    // null if it can't be loaded. If another scene is requested meanwhile, does not call back.
    void LoadScene(const std::string& path, Callback callback);
    void TryUnloadCurScene();

    const engine::Scene* CurScene() const { return curScene_.Get(); }
    // Returns true until the requested scene is loaded or has failed.
    bool IsLoading() const { return !curPath_.empty() && !curScene_; }
    // Returns the paths of the scenes whose assets are kept, the latest first.
    const std::vector<std::string>& KeyList() const { return keyList_; }

  private:
    void OnLoadSceneComplete(engine::Scene& scene);
    void OnLoadSceneFailed(const std::string& path);

    std::vector<std::string> keyList_;
    std::map<std::string, int> loads_;  // how often each path was loaded and has to be released
    std::string curPath_;
    engine::Ref<engine::Scene> curScene_;  // null while it is loading
    Callback callback_;
    engine::Subscription loaded_;
};
