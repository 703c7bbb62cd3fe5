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
#include "people.h"
#include "picture_sheet.h"
#include "studio.h"

namespace {

constexpr const char* Usage =
    R"(./dev moves OUT.png CHARACTER STATE... [OPTIONS]: draws a character's movements
  CHARACTER        male01 or female01 in the default clothes, or a character's number on the image
                   that ./dev figures draws
  STATE            a state of content/AssetRaw/Config/animation/male01Ingame.json, such as Smash
  --turn DEGREES   the direction in which the character looks (150)
  --height PIXELS  height of each picture (240)
)";

constexpr int FramesPerRow = 8;

std::optional<dev::Person> FindPerson(const std::string& name) {
    if (name == "female01" || name == "male01") return dev::DefaultPerson(name == "male01");
    const std::vector<dev::Person> people = dev::AllPeople();
    int number = 0;
    if (!dev::ReadNumber(name, number) || number < 1 || number > static_cast<int>(people.size()))
        return {};
    return people[number - 1];
}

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
    int height = 240;
    std::vector<std::string> words;
    const std::string error =
        dev::ReadOptions(arguments, {{"--turn", &turn}, {"--height", &height}}, &words);
    if (!error.empty() || words.size() < 3 || height < 1) return dev::PrintUsage(error, Usage);
    dev::Studio studio;
    const std::optional<dev::Person> person = FindPerson(words[1]);
    if (!person) return dev::PrintUsage("There is no character " + words[1] + ".", Usage);
    const int sex = person->sex;
    const std::string path = "content/" + RoleAssetHelper::GetRoleAnimJson(sex);
    const auto text = engine::ReadFile(path);
    const auto list = engine::ReadRecord<ActorAni>(*text, path);
    if (!text || !list) {
        fmt::print(stderr, "{}{}\n", text.error, list.error);
        return 1;
    }
    studio.camera.Transform().SetPosition({0, 1.1f, -16});
    engine::Screen::SetSize(2 * height, 2 * height);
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
                    person->dress(body);
                    ShowFrame(body, state->url,
                              0.999f * static_cast<float>(frame) / (FramesPerRow - 1));
                });
            dev::Studio::Run(8);
            sheet.AddScreen();
        }
    }
    return sheet.Save(words[0]) ? 0 : 1;
}
DEV_COMMAND("moves", "OUT.png CHARACTER STATE...: draws a character's movements", Moves);

}  // namespace
