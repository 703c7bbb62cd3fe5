/*
 * Lends animation clips from a pool and loads a clip if the pool has none under its key. GetClip()
 * takes a clip out of the pool, so it isn't lent again until ReturnToPool() puts it back.
 */
#include "match_view/characters/playable_clip_creator.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/algorithm/string/predicate.hpp>

#include "engine/engine.h"
#include "match_view/load_asset.h"

using engine::AnimationClip;
using engine::AssetRef;

PlayableClipCreator& PlayableClipCreator::GetInstance() {
    return engine::Engine::Part<PlayableClipCreator>();
}

std::string PlayableClipCreator::StripAssetPrefix(std::string_view url) {
    constexpr std::string_view Prefix = "asset://";
    if (!boost::istarts_with(url, Prefix)) return boost::to_lower_copy(std::string(url));
    return std::string(url.substr(Prefix.size()));
}

void PlayableClipCreator::GetClip(const std::string& url, const engine::Life& owner,
                                  OnLoad onLoad) {
    const std::string key = StripAssetPrefix(url);
    if (std::vector<AssetRef<AnimationClip>>& free = clipPool[key]; !free.empty()) {
        // The clip leaves the pool before the callback runs, because the callback may itself use
        // the pool.
        const AssetRef<AnimationClip> clip = std::move(free.front());
        free.erase(free.begin());
        return onLoad(key, clip);
    }
    LoadAsset<AnimationClip>(this, key,
                             [this, key, owner, onLoad = std::move(onLoad)](const auto& clip) {
                                 // The callback may refer to the owner, so it must not run after
                                 // the owner has ended.
                                 if (!owner.Ended())
                                     onLoad(key, clip);
                                 else if (clip)
                                     ReturnToPool("asset://" + key, clip);
                             });
}

void PlayableClipCreator::ReturnToPool(std::string_view url, AssetRef<AnimationClip> clip) {
    clipPool[StripAssetPrefix(url)].push_back(std::move(clip));
}
