// The battle scene that is open, and the assets of the two that were open before.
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

    // Closes the present scene first. Calls back with the new one, which is the active one then, or
    // with null when there is none. A scene that was overtaken by another request stays away.
    void LoadScene(const std::string& path, Callback callback);
    void TryUnloadCurScene();

    const engine::Scene* CurScene() const { return curScene_.Get(); }
    // Until the requested scene is there, or cannot be had.
    bool IsLoading() const { return !curPath_.empty() && !curScene_; }
    const std::vector<std::string>& KeyList() const { return keyList_; }  // the latest first

  private:
    void OnLoadSceneComplete(engine::Scene& scene);
    void OnLoadSceneFailed(const std::string& path);

    std::vector<std::string> keyList_;
    std::map<std::string, int> loads_;  // a path is let go of as often as it was loaded
    std::string curPath_;
    engine::Ref<engine::Scene> curScene_;  // null until it is there
    Callback callback_;
    engine::Subscription loaded_;
};
