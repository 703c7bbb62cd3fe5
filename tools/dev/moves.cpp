// Shows the animations of a character as a row of screenshots, for the artists.
#include <fmt/format.h>

#include "command.h"
#include "engine/draw/screen.h"
#include "match_view/characters/bone_ctrl.h"
#include "movements.h"
#include "options.h"
#include "people.h"
#include "picture_sheet.h"
#include "studio.h"

namespace {

// Builds a picture sheet with one row per requested movement. Each picture gets a new figure,
// whose callback dresses the body, adds a bottle for drinking movements and poses it at one
// moment; then the studio runs and the screen is added to the sheet. The file is written only
// after the last movement, so an unknown name ends the command with nothing saved.
constexpr const char* MovesUsage =
    R"(./dev moves OUT.png CHARACTER MOVEMENT... [OPTIONS]: draws a character's movements
  CHARACTER        male01 or female01 in the default clothes, or a character's number on the image
                   that ./dev figures draws
  MOVEMENT         the name of an animation in content/AssetRaw/Art/Animation/, such as smash or
                   outgame/win
  --turn DEGREES   the direction in which the character looks (150)
  --height PIXELS  height of each picture (240)
)";

// Also the number of moments per movement, so each movement fills exactly one row. Must be above
// 1, because the time step divides by FramesPerRow - 1.
constexpr int FramesPerRow = 8;

std::optional<dev::Person> FindPerson(const std::string& name) {
    if (name == "female01" || name == "male01") return dev::DefaultPerson(name == "male01");
    const std::vector<dev::Person> people = dev::AllPeople();
    int number = 0;
    // Numbers count from 1, so with 20 people 1 to 20 are valid and 20 reads people[19].
    if (!dev::ReadNumber(name, number) || number < 1 || number > static_cast<int>(people.size()))
        return {};
    return people[number - 1];
}

int Moves(const std::vector<std::string>& arguments) {
    double turn = 150;
    int height = 240;
    std::vector<std::string> words;
    const std::string error =
        dev::ReadOptions(arguments, {{"--turn", &turn}, {"--height", &height}}, &words);
    if (!error.empty() || words.size() < 3 || height < 1) return dev::PrintUsage(error, MovesUsage);
    dev::Studio studio;
    const std::optional<dev::Person> person = FindPerson(words[1]);
    if (!person) return dev::PrintUsage("There is no character " + words[1] + ".", MovesUsage);
    studio.camera.Transform().SetPosition({0, 1.1f, -16});
    engine::Screen::SetSize(2 * height, 2 * height);
    const std::vector<dev::Movement> movements = dev::AllMovements();
    dev::PictureSheet sheet(FramesPerRow);
    for (std::size_t i = 2; i < words.size(); ++i) {
        // The slash makes "smash" find "ingame/smash" but no name that merely ends in these
        // letters. If several folders have the movement, the first in name order is taken.
        const auto movement = std::ranges::find_if(movements, [&](const dev::Movement& one) {
            return one.name == words[i] || one.name.ends_with("/" + words[i]);
        });
        if (movement == movements.end())
            return dev::PrintUsage("There is no movement " + words[i] + ".", MovesUsage);
        for (int frame = 0; frame < FramesPerRow; ++frame) {
            const dev::Figure figure(
                RoleAssetHelper::GetActorBipPath(person->sex, movement->isInMatch), {},
                static_cast<float>(turn), [&](BoneCtrl& body) {
                    person->dress(body);
                    if (movement->IsDrinking())
                        body.ReplacePart(ActorPart::Bottle,
                                         "AssetRaw/Prop/Bottle/bottle_01/Prefab/bottle_01.prefab");
                    // Frame 0 shows time 0 and frame 7 shows 0.999, just before the end.
                    dev::ShowMoment(body, movement->clip,
                                    0.999f * static_cast<float>(frame) / (FramesPerRow - 1));
                });
            // The pose appears only from the next frame on, so the studio must run before the
            // screen is captured.
            dev::Studio::Run(8);
            sheet.AddScreen();
        }
    }
    return sheet.Save(words[0]) ? 0 : 1;
}
DEV_COMMAND("moves", "OUT.png CHARACTER MOVEMENT...: draws a character's movements", Moves);

}  // namespace
