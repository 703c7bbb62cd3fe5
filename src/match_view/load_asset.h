// Loads an asset like AssetsManager::Load(), but also calls back with null if that fails, so that
// no caller waits forever. If the asset is already loaded, the callback runs before LoadAsset()
// returns. Before the call, set all variables that the callback uses.
#pragma once

#include "assets/assets_manager.h"

template <class T>
void LoadAsset(const engine::Owner* owner, const std::string& path,
               std::function<void(const engine::AssetRef<T>&)> done) {
    AssetsManager::Load(owner, path, done, [done](const std::string&) { done(nullptr); });
}
