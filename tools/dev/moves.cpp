// Shows the animations of a character as a row of screenshots, for the artists.
#include <fmt/format.h>

#include "command.h"
#include "engine/anim/animator.h"
#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "match_view/characters/actor_ani.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/load_asset.h"
#include "options.h"
#include "picture_sheet.h"
#include "studio.h"

namespace {

constexpr int FramesPerRow = 8;

// Shows one moment of an animation. `time` is 0 at its start and 1 at its end.
void ShowFrame(BoneCtrl& body, const std::string& movement, float time) {
    LoadAsset<engine::AnimationClip>(&body, movement, [&body, time](const auto& clip) {
        if (!clip) return;
        auto* const animator = body.Object().Get<engine::Animator>();
        animator->clips = {clip};
        animator->speed = 0;
        animator->Play(clip->name, time);
    });
}

int Moves(const std::vector<std::string>& arguments) {
    double turn = 150;
    std::vector<std::string> words;
    const std::string error = dev::ReadOptions(arguments, {{"--turn", &turn}}, &words);
    if (!error.empty() || words.size() < 3 || (words[1] != "male01" && words[1] != "female01"))
        return dev::PrintUsage(error,
                               "./dev moves OUT.png male01|female01 STATE... [--turn DEGREES]\n");
    dev::Studio studio;
    const int sex = words[1] == "male01";
    const std::string path = "content/" + RoleAssetHelper::GetRoleAnimJson(sex);
    const auto text = engine::ReadFile(path);
    const auto list = engine::ReadRecord<ActorAni>(*text, path);
    if (!text || !list) {
        fmt::print(stderr, "{}{}\n", text.error, list.error);
        return 1;
    }
    studio.camera.Transform().SetPosition({0, 1.1f, -16});
    engine::Screen::SetSize(480, 480);
    dev::PictureSheet sheet(FramesPerRow);
    for (std::size_t i = 2; i < words.size(); ++i) {
        const auto state = std::ranges::find(list->list, words[i], &AnimState::name);
        if (state == list->list.end()) {
            fmt::print(stderr, "{}: there is no state {}\n", path, words[i]);
            return 1;
        }
        for (int frame = 0; frame < FramesPerRow; ++frame) {
            const dev::Figure figure(
                RoleAssetHelper::GetActorBipPath(sex, true), {}, static_cast<float>(turn),
                [&](BoneCtrl& body) {
                    body.ReplacePart(ActorPart::Body, RoleAssetHelper::GetPartPath(
                                                          sex, ActorPart::Body, true, "body01"));
                    body.ReplacePart(ActorPart::Racket,
                                     "AssetRaw/Prop/Racket/racket_01/Prefab/racket_01.prefab");
                    ShowFrame(body, state->url,
                              0.999f * static_cast<float>(frame) / (FramesPerRow - 1));
                });
            dev::Studio::Run(8);
            sheet.AddScreen();
        }
    }
    return sheet.Save(words[0]) ? 0 : 1;
}
DEV_COMMAND("moves", "OUT.png male01|female01 STATE...: draws a character's movements", Moves);

}  // namespace
