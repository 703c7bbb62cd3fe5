// The clips that no character is using, by path, so that a match begins without loading any. They
// are never released.
#pragma once

#include <map>

#include "engine/anim/animation_clip.h"

class PlayableClipCreator : public engine::Owner {
  public:
    // With null when there is no such clip.
    using OnLoad =
        std::function<void(const std::string& key, engine::AssetRef<engine::AnimationClip> clip)>;

    static PlayableClipCreator& GetInstance();

    // Calls back at once when a clip is free, else when it is loaded. A clip that comes after its
    // owner has ended goes into the pool.
    void GetClip(const std::string& url, const engine::Life& owner, OnLoad onLoad);
    void ReturnToPool(std::string_view url, engine::AssetRef<engine::AnimationClip> clip);

    // Behind "asset://" a path keeps its capitals; without it, it is put into lower case.
    static std::string StripAssetPrefix(std::string_view url);

    std::map<std::string, std::vector<engine::AssetRef<engine::AnimationClip>>> clipPool;
};
