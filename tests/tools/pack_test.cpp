/*
 * Packs small content folders that the tests write themselves, then checks the package, the number
 * of written files and the messages about faults. A test writes files with Write or WriteContent,
 * calls Pack and looks at the returned outcome. Content and package stay in the test's folder
 * between calls of Pack, so later calls in a test build on the earlier ones and their order
 * matters. Two tests also load the result through AssetsManager, as the game does. The test of
 * guide targets calls its check directly, without packing.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include "assets/package_test.h"
#include "assets/xx_hash.h"
#include "config/tables/guide_step.h"
#include "engine/draw/texture.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_mixer.h"
#include "pack/guide_targets.h"
#include "pack/package.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

namespace {

struct PackTest : PackageTest {
    // The path is relative to the content folder. Writing the same path again replaces the file,
    // which is how tests change or repair their content.
    void Write(const std::string& path, const std::string& text) {
        engine::WriteFile(folder + "/content/" + path, text);
    }
    pack::Outcome Pack() { return pack::BuildPackage(folder + "/content", folder + "/package"); }
    // Five of these seven files reach the package. Neither package.txt nor the file under server
    // appears in its list, and the unknown ending .odd causes no error there, although
    // Config/letter.doc does in a later test.
    void WriteContent() {
        Write("Config/Rules.json", R"({"points": 21})");
        Write("UI/Main.prefab",
              "/Main\n  Sample other=UI/Parts/Row.prefab\n"
              "  Image sprite=UI/Icons/later.png\n");
        Write("UI/Parts/Row.prefab", "/Row\n");
        Write("Sound/All.MIXER", "mixer All\n  groups = [{path: All}]\n");
        Write("Scenes/Court1.scene", "/Court\n");
        Write("package.txt", "# hides it\nheader Sound\n");
        Write("server/answers.odd", "not for the game");
    }
};

// A component for the test files. It refers to another template.
class Sample : public engine::Component {
  public:
    // Main.prefab uses this field to refer to a template in another folder, which makes one bundle
    // need another.
    engine::AssetRef<engine::ViewTemplate> other;
    BOOST_DESCRIBE_CLASS(Sample, (Component), (other), (), ())
};
COMPONENT(Sample);

TEST_F(PackTest, GameLoadsThePackedAssets) {
    WriteContent();
    const pack::Outcome outcome = Pack();
    EXPECT_THAT(outcome.errors, IsEmpty());
    EXPECT_THAT(outcome.missing, ElementsAre("UI/Main.prefab:3: there is no UI/Icons/later.png"));
    // Paths are in lower case and each folder with assets is a bundle. One tab marks a bundle that
    // it needs, two tabs mark a file inside it. So ui.bundle needs ui/parts.bundle because
    // Main.prefab refers to Row.prefab. Rules.json is in no bundle and has a line of its own.
    EXPECT_EQ(engine::ReadFile(folder + "/package/files.txt").value,
              "scenes.bundle\n\t\tcourt1.scene\n"
              "sound.bundle\n\t\t1o\n\t\tall.mixer\n"
              "ui.bundle\n\tui/parts.bundle\n\t\tmain.prefab\n"
              "ui/parts.bundle\n\t\trow.prefab\n"
              "config/rules.json\n");

    AssetsManager::InitApp();
    // The callbacks write to these variables by reference, so they must exist until loading has
    // ended.
    std::string scene, group;
    const auto listening = AssetsManager::SceneLoaded().Add(
        [&](engine::Scene& opened, LoadSceneMode) { scene = opened.Name(); });
    AssetsManager::LoadBattleSceneAsync("Scenes/Court1.scene", LoadSceneMode::Additive);
    // The file was written as All.MIXER, so this also shows that the case of the name does not
    // matter.
    AssetsManager::LoadAsync("Sound/All.mixer",
                             [&](const engine::AssetRef<engine::AudioMixer>& mixer) {
                                 group = mixer->groups.at(0)->name;
                             });
    engine::AssetRef<engine::ViewTemplate> main;
    AssetsManager::LoadAsync(
        "UI/Main.prefab", [&](const engine::AssetRef<engine::ViewTemplate>& view) { main = view; });
    // Loading is asynchronous. The callbacks fill the three variables while these frames run.
    Frames(6);
    EXPECT_EQ(scene, "Court1");
    EXPECT_EQ(group, "All");
    ASSERT_TRUE(main);
    // Works only if loading ui.bundle has also made the template from ui/parts.bundle available.
    EXPECT_EQ(main->Root().Get<Sample>()->other->Root().Name(), "Row");
}

TEST_F(PackTest, WritesOnlyChangedFiles) {
    WriteContent();
    // Four bundles, config/rules.json and files.txt make six files.
    EXPECT_EQ(Pack().written, 6);
    EXPECT_EQ(Pack().written, 0);
    Write("Config/Rules.json", R"({"points": 11})");
    // The list contains names but no contents, so a changed file does not change the list.
    EXPECT_EQ(Pack().written, 1);
    std::filesystem::remove(folder + "/content/Config/Rules.json");
    EXPECT_EQ(Pack().written, 1);  // only the list of files has changed
    // The file has also left the package. Deleting it does not count as writing.
    EXPECT_FALSE(std::filesystem::exists(folder + "/package/config/rules.json"));
}

TEST_F(PackTest, ConvertsDrawingsToImages) {
    const auto draw = [&](const char* color) {
        Write("UI/Icons/Coin.svg", fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='6' "
                                               "height='4'><path fill='{}' d='M0 0h6v4H0z'/></svg>",
                                               color));
        EXPECT_THAT(Pack().errors, IsEmpty());
    };
    // The two drawings have the same path but different contents. The second must replace the
    // first, both in the package and in the folder package.drawn, where one image remains.
    draw("#0000FF");
    draw("#FF0000");
    EXPECT_EQ(Pack().written, 0);
    EXPECT_EQ(engine::ListFiles(folder + "/package.drawn").size(), 1u);

    AssetsManager::InitApp();
    engine::AssetRef<engine::Sprite> coin;
    // The content has an SVG file, but the game asks for a PNG with the same name.
    AssetsManager::LoadAsync(
        "UI/Icons/Coin.png",
        [&](const engine::AssetRef<engine::Sprite>& sprite) { coin = sprite; });
    Frames(6);
    ASSERT_TRUE(coin);
    EXPECT_EQ(coin->rect.width, 6);
    EXPECT_EQ(coin->rect.height, 4);
    // The path fills the whole drawing, so each pixel has its colour. This is the opaque red of
    // the second drawing, not the blue of the first.
    EXPECT_EQ(coin->texture->pixels[8], 0xFF0000FFu);
}

// The temporary files lead to a full disk.
TEST_F(PackTest, FullDiskEndsPackingWithOneMessage) {
    const std::string drawing =
        "<svg xmlns='http://www.w3.org/2000/svg' width='6' height='4'><path d='M0 0h6'/></svg>";
    // The drawn image is named after the hash of the SVG text, as 16 hexadecimal digits. If the
    // packer named it differently, the link below would be at a path that nobody writes to, and
    // packing would not fail.
    const std::string drawn =
        fmt::format("{}/package.drawn/{:016x}.png", folder, XXHash::Hash64(drawing));
    const auto packOnFullDisk = [&](const std::string& temporaryFile) {
        // Before the first packing, the folder for the temporary file doesn't exist, and a link
        // can't be created without it.
        std::filesystem::create_directories(std::filesystem::path(temporaryFile).parent_path());
        // On Linux, writing to /dev/full fails with the error for a full disk.
        std::filesystem::create_symlink("/dev/full", temporaryFile);
        // A full disk is not a fault of the content, so it arrives as an exception and not in the
        // outcome's errors.
        EXPECT_THAT([this] { Pack(); },
                    ThrowsMessage<std::runtime_error>(HasSubstr("No space left on device")));
    };
    Write("UI/Coin.svg", drawing);
    // The name of this temporary file ends with the process ID and a number. It must match the
    // packer's name exactly.
    packOnFullDisk(fmt::format("{}.{}-0", drawn, getpid()));
    // Now the image can be drawn, and packing fails later, at the list of files.
    packOnFullDisk(folder + "/package/files.txt.new");
    EXPECT_EQ(loggedProblems, std::vector<std::string>());
    // The test has not removed the links itself, so this also shows that a failure does not block
    // the next packing.
    EXPECT_THAT(Pack().errors, IsEmpty());
}

TEST_F(PackTest, ReportsMissingAssetsOfTables) {
    WriteContent();
    Write("AssetRaw/DataTable/confs/audio_conf.csv",
          "Id,Description,ButtonName,AudioName\n1,,click,click.wav\n2,,none,\n");
    // Contains, because the missing icon of WriteContent is reported as well.
    EXPECT_THAT(Pack().missing, Contains("AssetRaw/DataTable/confs/audio_conf.csv:2: there is no "
                                         "AssetRaw/Audio/SFX/click.wav"));
    Write("AssetRaw/DataTable/confs/open_levels.csv",
          "LevelsId,LevelsName,MapId,UnlockRank,Explanation\n1,,court1,0,\n2,,moon,0,\n");
    Write("Scenes/BattleScenes/Court1.scene", "/Court\n");
    EXPECT_THAT(Pack().errors,
                ElementsAre("AssetRaw/DataTable/confs/open_levels.csv:3: there is no "
                            "Scenes/BattleScenes/moon.scene"));
}

TEST_F(PackTest, ReportsGuidesWithMissingPanelsOrButtons) {
    const std::string header =
        "id,trigger_windows,condition_type,condition_num,talk_id,is_pause,is_auto_complete,"
        "is_transparent,rotate,des,trigger_type,trigger_num\n";
    // Steps 1 and 2 name the same panel in different case and wait for the buttons open and close.
    // Step 3 names a panel that is not declared in the source text below.
    ASSERT_EQ(GuideStepManager::Load(header + "1,[UiBag],1,open,0,0,0,0,0,,0,0\n"
                                              "2,[uibag],1,close,0,0,0,0,0,,0,0\n"
                                              "3,[uilost],2,,0,0,0,0,0,,0,0\n"),
              "");
    // The check gets C++ source text and finds the names of the panels and their prefabs in it.
    const std::string panels = "struct UIBag : Panel<UIBag, 12, \"Prefabs/ui/UIBag\"> {};";
    pack::Content content;
    const auto check = [&] { return pack::CheckGuideTargets(content, panels); };
    // As long as the content has no prefabs, missing buttons are not reported.
    EXPECT_THAT(check(), ElementsAre("guide_step 3: there is no panel uilost"));
    content.files["ui/uibag.prefab"].bytes = "GuideViewBinding buttons=[{key: open, button: @b}]";
    // The key closes must not count as close, so keys are compared as a whole.
    content.files["ui/uibottommenu.prefab"].bytes = "GuideViewBinding buttons=[{key: closes}]";
    EXPECT_THAT(check(), ElementsAre("guide_step 2: no button of its panels has the key close",
                                     "guide_step 3: there is no panel uilost"));
    // The loaded steps are static. Without this, they would remain for later tests in the same
    // process.
    GuideStepManager::Clear();
}

TEST_F(PackTest, KeepsFilesThatDoNotBelongToThePackage) {
    WriteContent();
    // Packing deletes its own outdated files, as the test of changed files shows, but it must not
    // touch a file that it did not write.
    engine::WriteFile(folder + "/package/letters/home.txt", "dear all");
    EXPECT_EQ(Pack().written, 6);
    EXPECT_EQ(Pack().written, 0);
    EXPECT_EQ(*engine::ReadFile(folder + "/package/letters/home.txt"), "dear all");
}

TEST_F(PackTest, ReportsTheLineOfEachErrorAndWritesNothing) {
    // The error is only a part of the expected message, usually its start with the path and the
    // line.
    struct Case {
        const char *path, *text, *error;
    };
    const Case cases[] = {
        {"UI/Bad.prefab", "/Bad\n  Image\n    colour = 1\n", "UI/Bad.prefab:3: Image has no field"},
        {"UI/Bad.prefab", "/Bad\n\n  Sample other=UI/Lost.prefab\n",
         "UI/Bad.prefab:3: there is no UI/Lost.prefab"},
        {"UI/icon.png", "no picture", "UI/icon.png: is not an image"},
        {"UI/icon.svg", "<svg width='4'", "UI/icon.svg: is not a valid SVG"},
        {"UI/icon.svg", "<svg width='4' height='4'><path d='M0 0h4", "UI/icon.svg: is damaged"},
        {"UI/icon.svg", "<svg width='4' height='4'>\n<g>\n<text>A</text></g></svg>",
         "UI/icon.svg:3: <text> cannot be drawn"},
        {"UI/icon.svg", "<svg width='4' height='4'><pth d='M0 0h4'/></svg>",
         "UI/icon.svg:1: <pth> cannot be drawn"},
        {"UI/icon.svg", "<svg width='4' height='4'><path d='M0 0h4' storke='red'/></svg>",
         "UI/icon.svg:1: the attribute storke of <path> has no effect"},
        {"UI/icon.svg", "<svg width='4' height='4'><path d='M0 0h4' fill='orange'/></svg>",
         "UI/icon.svg:1: fill=\"orange\": write the colour as #RRGGBB"},
        {"UI/icon.svg",
         "<svg width='4' height='4'><path d='M0 0h4' style='opacity:1; fill: orange'/></svg>",
         "UI/icon.svg:1: fill=\"orange\": write the colour as #RRGGBB"},
        {"UI/icon.svg",
         "<svg width='4' height='4'><path d='M0 0h4' fill='url(#late)'/>"
         "<defs><linearGradient id='late'/></defs></svg>",
         "UI/icon.svg:1: fill=\"url(#late)\": there is no such gradient above this line"},
        {"UI/icon.svg",
         "<svg width='4' height='4'><defs><clipPath id='c'/></defs>"
         "<path d='M0 0h4' style='clip-path:url(#c)'/></svg>",
         "UI/icon.svg:1: clip-path=\"url(#c)\": there is no such gradient"},
        {"Config/bad.json", "{\n  \"a\": 1,\n}", "Config/bad.json:3"},
        {"Config/bad.json", "{\n  \"clip\": \"AssetRaw/Lost.anim\"\n}",
         "Config/bad.json:2: there is no AssetRaw/Lost.anim"},
        {"Config/ui.xml", "<T>\n<T>\n</T>\n", "Config/ui.xml:"},
        {"Config/table.csv", "", "Config/table.csv: is empty"},
        {"Config/table.csv", "id,name\n1,\xD3\xF0\n", "Config/table.csv:2: is not UTF-8"},
        {"UI/Bad.prefab", "/Bad\n  Image name=\xD3\xF0\n", "UI/Bad.prefab:2: is not UTF-8"},
        {"Config/letter.doc", "x", "Config/letter.doc: unknown file type"},
        {"config/RULES.json", "{}", "has the same path as Config/Rules.json"},
        {"top.prefab", "/Top\n", "top.prefab: must be in a folder"},
        {"package.txt", "\nheader Nowhere\n", "package.txt:2: expected"},
    };
    for (const Case& wrong : cases) {
        // Without this, faults of earlier cases would remain and there would be more than one
        // error.
        std::filesystem::remove_all(folder + "/content");
        WriteContent();
        Write(wrong.path, wrong.text);
        EXPECT_THAT(Pack().errors, ElementsAre(HasSubstr(wrong.error))) << wrong.path;
    }
    // Holds for all cases together: a single error is enough to keep the package from being
    // written.
    EXPECT_FALSE(std::filesystem::exists(folder + "/package"));
}

TEST_F(PackTest, ReportsAMissingFileWhereATemplateUsesAPiece) {
    // The piece has the default icon a. Both uses below replace it with b, so the path becomes
    // UI/b.png.
    Write("AssetRaw/Prefabs/ui/pieces/Sign.prefab",
          "given icon=a\n/Sign\n  Image sprite=UI/$(icon).png\n");
    Write("UI/Main.prefab",
          "/Main\n  /first\n    use Sign icon=b\n  /second\n    use Sign icon=b\n");
    // The messages name the lines with use, 3 and 5, and not the line in the piece, because the
    // missing name comes from there. Further messages are allowed.
    EXPECT_THAT(Pack().missing, testing::IsSupersetOf({"UI/Main.prefab:3: there is no UI/b.png",
                                                       "UI/Main.prefab:5: there is no UI/b.png"}));
}

TEST_F(PackTest, ReportsAnErrorInAPieceOnlyOnce) {
    const std::string pieces = "AssetRaw/Prefabs/ui/pieces/";
    Write("UI/Main.prefab", "/Main\n  use Card\n");
    Write(pieces + "Card.prefab", "given text=a\n/Card\n  use Label\n");
    // Main.prefab uses Card too, but the error is reported only where it is, in Card.
    EXPECT_THAT(Pack().errors, ElementsAre(pieces + "Card.prefab:3: there is no piece Label"));
    Write(pieces + "Label.prefab", "given text=a\n/Label\n  Image colour=1\n");
    EXPECT_THAT(Pack().errors, ElementsAre(HasSubstr("Label.prefab:3: Image has no field")));
    // Now Card and Label use each other. This must end with an error and not in an endless loop.
    Write(pieces + "Label.prefab", "given text=a\n/Label\n  use Card\n");
    EXPECT_THAT(Pack().errors, Contains(pieces + "Label.prefab:3: there is no piece Card"));
    Write(pieces + "Label.prefab", "given text=a\n/Label\n");
    EXPECT_THAT(Pack().errors, IsEmpty());
}

TEST_F(PackTest, RefusesBundlesThatNeedEachOther) {
    WriteContent();
    // Closes a circle: ui needs ui/parts, which needs deep, which needs ui again. The last
    // reference is written in lower case and still counts.
    Write("UI/Parts/Row.prefab", "/Row\n  Sample other=Deep/A.prefab\n");
    Write("Deep/A.prefab", "/A\n  Sample\n    other = ui/main.prefab\n");
    // The whole circle is one error. Each line names the reference through which one bundle needs
    // the next, until the circle is back at deep.bundle.
    EXPECT_THAT(Pack().errors,
                ElementsAre("Deep/A.prefab:3: deep.bundle needs ui.bundle\n"
                            "    UI/Main.prefab:2: ui.bundle needs ui/parts.bundle\n"
                            "    UI/Parts/Row.prefab:2: ui/parts.bundle needs deep.bundle\n"
                            "    Bundles can't need each other: move one of the files to another "
                            "folder"));
}

}  // namespace
