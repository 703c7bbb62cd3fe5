/*
 * Finds the animation clips that move a whole body, and shows a body frozen at one moment of such
 * a clip. AllMovements supplies the asset paths, which can be passed to ShowMoment as the clip.
 */
#include "movements.h"

#include <algorithm>
#include <filesystem>

#include "engine/anim/animator.h"
#include "engine/files/files.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/play_animation_sample.h"
#include "match_view/load_asset.h"

namespace dev {

std::vector<Movement> AllMovements() {
    std::vector<Movement> movements;
    for (const std::string folder : {"ingame", "outgame"}) {
        const std::string path = "AssetRaw/Art/Animation/" + folder;
        std::error_code error;
        // With the error code, a missing folder gives an empty loop instead of an exception.
        for (const auto& entry : std::filesystem::directory_iterator("content/" + path, error)) {
            const std::filesystem::path& file = entry.path();
            // Only clips that contain this path to the hips are listed.
            if (engine::ReadFile(file.string())->find("@root/hips.") != std::string::npos)
                movements.push_back({folder + "/" + file.stem().string(),
                                     path + "/" + file.filename().string(), folder == "ingame"});
        }
    }
    // The order of files in a directory is unspecified, so sorting makes the list repeatable.
    std::ranges::sort(movements, {}, &Movement::name);
    return movements;
}

void ShowMoment(BoneCtrl& body, const std::string& clip, float time) {
    // This component would play its own animations instead.
    if (auto* const idle = body.Object().Get<PlayAnimationSample>()) idle->SetEnabled(false);
    LoadAsset<engine::AnimationClip>(&body, clip, [&body, time](const auto& loaded) {
        if (!loaded) return;
        auto* const animator = body.Object().Get<engine::Animator>();
        animator->clips = {loaded};
        // At speed 0 the clip does not advance, so the body keeps the pose of the given time.
        animator->speed = 0;
        animator->Play(loaded->name, time);
    });
}

}  // namespace dev
