/*
 * A request closes the current scene and then waits for an event that reports every loaded scene,
 * so the right one is recognised by its name. While curPath_ is set and curScene_ is null, a load
 * is pending. A closed path moves to the front of keyList_, and the assets of the oldest path are
 * released when the list exceeds its capacity.
 */
#include "match_view/maps/scene_res_cache.h"

#include <boost/algorithm/string/predicate.hpp>
#include <filesystem>

#include "assets/assets_manager.h"

namespace {

// Returns whether a scene was loaded from this path. Compares the names, because scenes are named
// after their files.
bool IsOf(const engine::Scene& scene, const std::string& path) {
    return boost::iequals(scene.Name(), std::filesystem::path(path).stem().string());
}

}  // namespace

void SceneResCache::LoadScene(const std::string& path, Callback callback) {
    TryUnloadCurScene();
    curPath_ = path;
    callback_ = std::move(callback);
    // Counted before the result is known, so OnLoadSceneFailed() has to take it back.
    ++loads_[path];
    loaded_ = AssetsManager::SceneLoaded().Add(
        [this](engine::Scene& scene, LoadSceneMode) { OnLoadSceneComplete(scene); });
    AssetsManager::LoadBattleSceneAsync(path, LoadSceneMode::Additive,
                                        [this, life = GetLife(), path](const std::string&) {
                                            // The cache may be gone when the failure arrives, so
                                            // this is checked before any member is used.
                                            if (!life.Ended()) OnLoadSceneFailed(path);
                                        });
}

void SceneResCache::OnLoadSceneComplete(engine::Scene& scene) {
    const bool isWanted = !curPath_.empty() && !curScene_ && IsOf(scene, curPath_);
    if (!isWanted) {
        // Unload scenes of earlier requests, but not those of other modules.
        for (const auto& [path, count] : loads_)
            if (IsOf(scene, path)) scene.Unload();
        return;
    }
    curScene_ = &scene;
    scene.Activate();
    // Emptied first, because the callback may request the next scene and set a new one.
    if (const Callback callback = std::exchange(callback_, {})) callback(&scene);
}

void SceneResCache::OnLoadSceneFailed(const std::string& path) {
    if (--loads_[path] <= 0) loads_.erase(path);
    // A late failure of an earlier path must not end the current request.
    if (curPath_ != path || curScene_) return;
    curPath_.clear();
    if (const Callback callback = std::exchange(callback_, {})) callback(nullptr);
}

void SceneResCache::TryUnloadCurScene() {
    if (curPath_.empty()) return;
    // Keeps each path in the list only once. With A and B in the list, closing C gives C, A, B,
    // and B is released.
    std::erase(keyList_, curPath_);
    keyList_.insert(keyList_.begin(), std::exchange(curPath_, {}));
    if (curScene_) curScene_->Unload();
    curScene_ = nullptr;
    if (keyList_.size() <= capacity) return;
    const std::string oldest = keyList_.back();
    keyList_.pop_back();
    // Each load needs its own release, so a path that was loaded three times is released three
    // times.
    for (int i = loads_[oldest]; i > 0; --i) AssetsManager::ReleaseBattleScene(oldest);
    loads_.erase(oldest);
}
