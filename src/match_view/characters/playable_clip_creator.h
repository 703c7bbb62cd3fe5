// Keeps the animation clips that no character is using, so that later matches don't have to load
// them again. The clips are never released.
#pragma once

#include <map>

#include "engine/anim/animation_clip.h"

class PlayableClipCreator : public engine::Owner {
  public:
    // Called with null if there is no such clip.
    using OnLoad =
        std::function<void(const std::string& key, engine::AssetRef<engine::AnimationClip> clip)>;

    static PlayableClipCreator& GetInstance();

    // Calls back at once if the pool contains an unused copy of the clip, otherwise when the clip
    // is loaded. If the owner has ended by then, the clip goes into the pool.
    void GetClip(const std::string& url, const engine::Life& owner, OnLoad onLoad);
    void ReturnToPool(std::string_view url, engine::AssetRef<engine::AnimationClip> clip);

    // Returns the key of a clip in clipPool: its URL without "asset://". If the URL does not begin
    // with "asset://", the key is the URL in lower case.
    static std::string StripAssetPrefix(std::string_view url);

    std::map<std::string, std::vector<engine::AssetRef<engine::AnimationClip>>> clipPool;
};
