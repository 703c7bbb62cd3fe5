// How what is seen of a match gets its assets: as AssetsManager::Load, but the callback also comes,
// with null, when there is nothing to be had, so that nobody waits for ever. What is loaded already
// arrives inside of the call: set your state before you ask.
#pragma once

#include "assets/assets_manager.h"

template <class T>
void LoadAsset(const engine::Owner* owner, const std::string& path,
               std::function<void(const engine::AssetRef<T>&)> done) {
    AssetsManager::Load(owner, path, done, [done](const std::string&) { done(nullptr); });
}
