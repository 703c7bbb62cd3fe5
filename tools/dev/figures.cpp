// Shows all opponents and outfits from the front and from behind, for the artists.
#include <fmt/format.h>

#include "command.h"
#include "engine/draw/screen.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/play_animation_sample.h"
#include "options.h"
#include "people.h"
#include "picture_sheet.h"
#include "studio.h"

namespace {

constexpr const char* FiguresUsage =
    R"(./dev figures OUT.png [OPTIONS]: draws all opponents and all outfits on one image
  --first N        the first character to draw; 1 is the first one on the complete image
  --last N         the last character to draw
  --height PIXELS  height of each character (320)
  --profile        shows both sides instead of front and back
)";

// Adds a screenshot that shows a person twice: from the front and from behind or, if isProfile is
// true, from the left and from the right.
void AddScreenshot(const dev::Person& person, bool isProfile, dev::PictureSheet& sheet) {
    const std::string skeleton = RoleAssetHelper::GetActorBipPath(person.sex, false);
    // Each figure is dressed first and then put into a static idle pose, if it has the component
    // for that.
    const auto dress = [&](BoneCtrl& body) {
        person.dress(body);
        if (auto* movements = body.Object().Get<PlayAnimationSample>()) movements->PlayStaticIdle();
    };
    constexpr float Distance = 0.5f;
    // The second figure is turned by 180 degrees less than the first: 160 and -20 normally, 90 and
    // -90 in profile.
    const float turn = isProfile ? 90 : 160;
    // Both figures are local variables, so they exist until the screenshot below has been taken
    // and are gone before the next person's figures are created.
    const dev::Figure front(skeleton, {-Distance, 0, 0}, turn, dress);
    const dev::Figure back(skeleton, {Distance, 0, 0}, turn - 180, dress);
    dev::Studio::Run(20);
    sheet.AddScreen();
}

int Figures(const std::vector<std::string>& arguments) {
    // The 0 in `last` stands for "not given" and is replaced by the number of characters below.
    int first = 1, last = 0, height = 320;
    bool isProfile = false;
    std::vector<std::string> files;
    const std::string error = dev::ReadOptions(
        arguments,
        {{"--first", &first}, {"--last", &last}, {"--height", &height}, {"--profile", &isProfile}},
        &files);
    if (!error.empty() || files.size() != 1 || height < 1)
        return dev::PrintUsage(error, FiguresUsage);
    dev::Studio studio;
    studio.camera.Transform().SetPosition({0, 1.08f, -13});
    // The screen is a square with sides of twice the height, so the default of 320 gives 640 by
    // 640 pixels.
    engine::Screen::SetSize(2 * height, 2 * height);
    const std::vector<dev::Person> people = dev::AllPeople();
    const int count = static_cast<int>(people.size());
    // A value of --last outside the list selects everything up to the end.
    if (last < 1 || last > count) last = count;
    // A value of --first below 1 counts as 1. With --first 3 and --last 10, 8 characters are shown
    // and the loop below runs over the indices 2 to 9. If first is greater than last, the result
    // is below 1 and the usage is printed.
    const int shown = last - std::max(first, 1) + 1;
    if (shown < 1)
        return dev::PrintUsage(
            fmt::format("--first and --last must select some of the {} characters", count),
            FiguresUsage);
    // The rounded-up root is the side of the smallest square grid that holds all screenshots, such
    // as 3 for 8 characters.
    dev::PictureSheet sheet(static_cast<int>(std::ceil(std::sqrt(shown))));
    for (int i = last - shown; i < last; ++i) AddScreenshot(people[i], isProfile, sheet);
    return sheet.Save(files[0]) ? 0 : 1;
}
DEV_COMMAND("figures", "OUT.png [OPTIONS]: draws all opponents and outfits", Figures);

}  // namespace
