// Shows all opponents and outfits from the front and from behind, for the artists.
#include <fmt/format.h>

#include "command.h"
#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "config/tables/robot_numeric_conf.h"
#include "engine/draw/screen.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/person_look.h"
#include "match_view/characters/play_animation_sample.h"
#include "options.h"
#include "picture_sheet.h"
#include "studio.h"

namespace {

constexpr const char* Usage =
    R"(./dev figures OUT.png [OPTIONS]: draws all opponents and all outfits on one image
  --first N        the first character to draw; 1 is the first one on the complete image
  --last N         the last character to draw
  --height PIXELS  height of each character (320)
  --profile        shows both sides instead of front and back
)";

using Dress = std::function<void(BoneCtrl&)>;

struct Person {
    int sex;
    Dress dress;
};

// Adds the body and a racket. avatar: the avatar of an opponent; 0: default clothes
void WearBody(BoneCtrl& character, int sex, int avatar = 0) {
    const std::string body = RoleAssetHelper::GetPartPath(sex, ActorPart::Body, false, "body01");
    if (avatar != 0)
        WearAvatarLook(character, body, avatar);
    else
        character.ReplacePart(ActorPart::Body, body);
    character.ReplacePart(ActorPart::Racket,
                          "AssetRaw/Prop/Racket/racket_01/Prefab/racket_01.prefab");
}

// Returns one opponent for each avatar.
std::vector<Person> Opponents() {
    std::map<int, int> sexes;
    RobotNumericConfManager::ForEach(
        [&](const auto* row) { sexes.emplace(row->AvatarId, static_cast<int>(row->Sex)); });
    std::vector<Person> people;
    for (const auto& [avatar, sex] : sexes)
        people.push_back({sex, [=](BoneCtrl& body) { WearBody(body, sex, avatar); }});
    return people;
}

// Returns outfits that together show each piece of clothing at least once: the first pieces of all
// kinds, then the second ones, and so on.
std::vector<Person> Outfits() {
    std::map<ActorPart, std::vector<std::string>> pieces;
    FashionManager::ForEach([&](const auto* row) {
        pieces[ConvertFashionPartToActorPart(row->Part)].push_back(row->Path);
    });
    Equip1Manager::ForEach([&](const auto* row) {
        if (row->Part == Configs::EquipPart::Shoes) pieces[ActorPart::Shoes].push_back(row->Path);
    });
    std::size_t count = 0;
    for (const auto& [part, names] : pieces) count = std::max(count, names.size());
    std::vector<Person> people;
    for (const int sex : {0, 1}) {
        people.push_back({sex, [sex](BoneCtrl& body) { WearBody(body, sex); }});
        for (std::size_t i = 0; i < count; ++i)
            people.push_back({sex, [=](BoneCtrl& body) {
                                  WearBody(body, sex);
                                  for (const auto& [part, names] : pieces)
                                      body.ReplacePart(
                                          part, RoleAssetHelper::GetPartPath(
                                                    sex, part, false, names[i % names.size()]));
                              }});
    }
    return people;
}

// Adds a screenshot that shows a person twice: from the front and from behind or, if isProfile is
// true, from the left and from the right.
void AddScreenshot(const Person& person, bool isProfile, dev::PictureSheet& sheet) {
    const std::string skeleton = RoleAssetHelper::GetActorBipPath(person.sex, false);
    const auto dress = [&](BoneCtrl& body) {
        person.dress(body);
        if (auto* movements = body.Object().Get<PlayAnimationSample>()) movements->PlayStaticIdle();
    };
    constexpr float Distance = 0.5f;
    const float turn = isProfile ? 90 : 160;
    const dev::Figure front(skeleton, {-Distance, 0, 0}, turn, dress);
    const dev::Figure back(skeleton, {Distance, 0, 0}, turn - 180, dress);
    dev::Studio::Run(20);
    sheet.AddScreen();
}

int Figures(const std::vector<std::string>& arguments) {
    int first = 1, last = 0, height = 320;
    bool isProfile = false;
    std::vector<std::string> files;
    const std::string error = dev::ReadOptions(
        arguments,
        {{"--first", &first}, {"--last", &last}, {"--height", &height}, {"--profile", &isProfile}},
        &files);
    if (!error.empty() || files.size() != 1 || height < 1) return dev::PrintUsage(error, Usage);
    dev::Studio studio;
    studio.camera.Transform().SetPosition({0, 1.08f, -13});
    engine::Screen::SetSize(2 * height, 2 * height);
    std::vector<Person> people = Opponents();
    for (Person& person : Outfits()) people.push_back(std::move(person));
    const int count = static_cast<int>(people.size());
    if (last < 1 || last > count) last = count;
    const int shown = last - std::max(first, 1) + 1;
    dev::PictureSheet sheet(static_cast<int>(std::ceil(std::sqrt(std::max(shown, 1)))));
    for (int i = last - shown; i < last; ++i) AddScreenshot(people[i], isProfile, sheet);
    return sheet.Save(files[0]) ? 0 : 1;
}
DEV_COMMAND("figures", "OUT.png [OPTIONS]: draws all opponents and outfits", Figures);

}  // namespace
