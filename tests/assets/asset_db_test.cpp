/*
 * Runs AssetDB on small packages that the tests write to a temporary folder. Bundles, files and
 * the file list are prepared first, then Start() opens the package, and loading advances only
 * while Frames() runs. Each Load() takes a reference and gives a handle; an asset holds its
 * bundle, and a bundle holds the bundles it depends on. The tests check this chain through texts,
 * reference counts and statuses, also when loading fails, is interrupted or happens in random
 * order.
 */
#include "assets/asset_db.h"

#include <gmock/gmock.h>

#include <random>

#include "assets/package_test.h"
#include "engine/scene/template.h"

using engine::AssetRef;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pointee;
using Mode = AssetDB::ReleaseMode;
using Status = AssetDB::Status;

namespace {

struct AssetDBTest : PackageTest {
    static AssetDB& DB() { return AssetsManager::DB(); }
    static AssetHandle HandleOf(const std::string& path) {
        return DB().GetHandle(AssetIndex::ToKey("asset://" + path));
    }
    static int Count(const std::string& path) { return DB().GetRefCount(HandleOf(path)); }
    static Status StatusOf(const std::string& path) { return DB().GetStatus(HandleOf(path)); }
    static AssetHandle Load(const std::string& path) { return DB().Load("asset://" + path); }
    // A missing text is returned as "(none)", so that it differs from the text of an empty file.
    static std::string Text(const std::string& path) {
        const std::string* text = DB().GetText(HandleOf(path));
        return text ? *text : "(none)";
    }

    // Adds a downloaded file. The game prefers downloaded files to those of the package.
    void AddOverride(const std::string& path, const std::string& content) {
        engine::WriteFile(folder + "/player/assetDir/" + path, content);
    }
    // Two bundles, where ui/common depends on shared/fonts. It calls Start() itself, so the tests
    // that use it add nothing before loading.
    void AddCommonAndFonts() {
        AddBundle("ui/common",
                  {{"icon.txt", "icon"}, {"frame.txt", "frame"}, {"frame.sprite", "{}"}},
                  {"shared/fonts"});
        AddBundle("shared/fonts", {{"font.txt", "font"}});
        Start();
    }
};

TEST_F(AssetDBTest, ABundleIsClosedWithItsLastReference) {
    AddCommonAndFonts();
    const AssetHandle icon = Load("ui/common/icon.txt");
    EXPECT_EQ(icon, (AssetHandle{1, 0}));
    // Upper and lower case make no difference: this is the same asset, so it gives the same handle
    // and a second reference.
    EXPECT_EQ(Load("UI/Common/icon.txt"), icon);
    const AssetHandle frame = Load("ui/common/frame.txt");
    EXPECT_EQ(frame, (AssetHandle{2, 0}));
    EXPECT_EQ(DB().GetStatus(icon), Status::Loading);
    Frames(6);
    EXPECT_EQ(Text("ui/common/icon.txt"), "icon");
    EXPECT_EQ(Text("ui/common/frame.txt"), "frame");
    EXPECT_EQ(Count("ui/common/icon.txt"), 2);
    // The bundle is counted once for each loaded asset and not for each Load(): icon has 2
    // references, frame has 1, but the bundle has 2. The fonts are held only by ui/common and have
    // 1.
    EXPECT_EQ(Count("ui/common.bundle"), 2);
    EXPECT_EQ(Count("shared/fonts.bundle"), 1);

    // Icon still has a reference after this, so its bundle keeps both of its own. Only the second
    // release unloads icon and lowers the bundle to 1.
    DB().Release(icon);
    EXPECT_EQ(Count("ui/common.bundle"), 2);
    DB().Release(icon);
    EXPECT_EQ(DB().GetStatus(icon), Status::Invalid);
    EXPECT_EQ(Count("ui/common.bundle"), 1);
    DB().Release(frame);
    EXPECT_EQ(StatusOf("ui/common.bundle"), Status::Invalid);
    EXPECT_EQ(StatusOf("shared/fonts.bundle"), Status::Invalid);
    // Slots are used again: 4 belonged to one of the bundles that were just closed. The second
    // number has gone up from 0 to 1, which tells the new handle from old ones for the same slot.
    EXPECT_EQ(Load("ui/common/icon.txt"), (AssetHandle{4, 1}));
}

TEST_F(AssetDBTest, AFailedAssetReleasesOnlyItsOwnReferences) {
    AddBundle("ui", {{"icon.txt", "icon"}, {"frame.prefab", "nonsense = 1"}, {"odd.xyz", "?"}});
    // Adds a file to the list of the last bundle, ui, that the bundle itself does not contain.
    list += "\t\tmissing.txt\n";
    Start();
    Load("ui/icon.txt");
    // Three ways to fail: a template that cannot be parsed, an unknown extension, and a file that
    // is listed but absent. After each, the bundle must be back at the 1 reference of icon.txt. A
    // failed asset that kept its reference would leave 2.
    for (const char* bad : {"ui/frame.prefab", "ui/odd.xyz", "ui/missing.txt"}) {
        const AssetHandle handle = Load(bad);
        Frames(6);
        EXPECT_EQ(DB().GetStatus(handle), Status::Failed) << bad;
        DB().Release(handle);
        EXPECT_EQ(Count("ui.bundle"), 1) << bad;
        EXPECT_EQ(Text("ui/icon.txt"), "icon");
    }
    EXPECT_THAT(loggedProblems, Contains("AssetDB: 未知的后缀类型: .xyz!"));
}

TEST_F(AssetDBTest, LoadsTheFirstRequestFirstAndTheOthersInReverseOrder) {
    std::vector<std::string> opened;
    for (const char* name : {"a", "b", "c", "d", "e"}) AddBundle(name, {{"x.txt", "x"}});
    Start();
    for (const char* name : {"a", "b", "c", "d", "e"}) Load(std::string(name) + "/x.txt");
    Frames(1);
    for (int index = 6; index <= 10; ++index)
        opened.emplace_back(DB().GetUrlByHandle({index, 0}).Value().substr(8));
    EXPECT_THAT(opened, ElementsAre("a.bundle", "e.bundle", "d.bundle", "c.bundle", "b.bundle"));
}

TEST_F(AssetDBTest, AnInvalidBundleFailsAllWaitingAssetsAndCanBeLoadedAgain) {
    AddBundle("shared", {{"x.txt", "x"}});
    AddBundle("ui", {{"a.txt", "a"}, {"b.txt", "b"}}, {"shared"});
    AddBundle("lost", {{"a.txt", "a"}}, {"nowhere"});
    Start();
    const std::string path = folder + "/package/shared.bundle";
    const std::string whole = *engine::ReadFile(path);
    const std::string other = "plumora bundle 2\n\n";
    // In turn: an empty file, one that is no bundle, a different header, a byte missing at the
    // end, a byte too many, and a changed last byte. The last case has the right length, so
    // comparing sizes is not enough to find it.
    for (const std::string& wrong :
         {std::string(), std::string("text"), other, whole.substr(0, whole.size() - 1), whole + "y",
          whole.substr(0, whole.size() - 1) + "y"}) {
        engine::WriteFile(path, wrong);
        // The handles of the failed attempts are not released. Loading the same path again must
        // still start a new attempt, or the repaired file below would never be read.
        const AssetHandle a = Load("ui/a.txt"), b = Load("ui/b.txt");
        Frames(6);
        EXPECT_EQ(DB().GetStatus(a), Status::Failed) << wrong;
        EXPECT_EQ(DB().GetStatus(b), Status::Failed) << wrong;
    }
    engine::WriteFile(path, whole);
    Load("ui/a.txt");
    // Depends on a bundle that the package does not have. This must fail without disturbing ui,
    // which loads in the same frames.
    Load("lost/a.txt");
    Frames(6);
    EXPECT_EQ(Text("ui/a.txt"), "a");
    EXPECT_EQ(StatusOf("lost/a.txt"), Status::Failed);
}

TEST_F(AssetDBTest, BundlesWithCircularDependenciesFail) {
    AddBundle("a", {{"x.txt", "x"}}, {"b"});
    AddBundle("b", {{"x.txt", "x"}}, {"c"});
    AddBundle("c", {{"x.txt", "x"}}, {"a"});
    Start();
    // a waits for b, b for c, and c for a. The load has to end as failed instead of staying in
    // Loading forever.
    Load("a/x.txt");
    Frames(9);
    EXPECT_EQ(StatusOf("a/x.txt"), Status::Failed);
}

TEST_F(AssetDBTest, DamagedBundlesThatNeedEachOtherFail) {
    AddBundle("a", {{"x.txt", "x"}}, {"b", "lost"});
    AddBundle("b", {{"x.txt", "x"}}, {"a", "lost"});
    Start();
    // Both bundles of the circle are requested, and each also needs a bundle that does not exist.
    // The failure therefore reaches the circle from two sides, and both assets must still end as
    // failed.
    Load("a/x.txt");
    Load("b/x.txt");
    Frames(9);
    EXPECT_EQ(StatusOf("a/x.txt"), Status::Failed);
    EXPECT_EQ(StatusOf("b/x.txt"), Status::Failed);
}

TEST_F(AssetDBTest, ReleasingAnAssetWhileItLoadsReleasesItsBundles) {
    AddCommonAndFonts();
    // Releases after 0 to 5 frames, so that the release meets the load in its different stages.
    // The 6 frames afterwards give work that was already under way time to finish; it must not
    // bring the asset or its bundles back.
    for (int frames = 0; frames < 6; ++frames) {
        const AssetHandle icon = Load("ui/common/icon.txt");
        Frames(frames);
        DB().Release(icon);
        Frames(6);
        for (const char* path : {"ui/common/icon.txt", "ui/common.bundle", "shared/fonts.bundle"})
            EXPECT_EQ(StatusOf(path), Status::Invalid) << path << " after " << frames;
    }
}

TEST_F(AssetDBTest, RandomLoadsAndReleasesLeaveNoReferences) {
    AddBundle("a", {{"1.txt", "1"}, {"2.txt", "2"}, {"bad.prefab", "?"}}, {"b", "c"});
    AddBundle("b", {{"1.txt", "1"}}, {"c"});
    AddBundle("c", {{"1.txt", "1"}});
    AddBundle("d", {{"1.txt", "1"}}, {"b", "lost"});
    AddFile("loose.txt", "x");
    Start();
    // Mixes good assets with a broken template, a file outside the bundles, an unknown file and
    // bundles loaded by their own address, so that failures and shared dependencies overlap.
    const std::vector<std::string> paths = {"a/1.txt",  "a/2.txt",  "a/bad.prefab", "b/1.txt",
                                            "c/1.txt",  "d/1.txt",  "loose.txt",    "none.txt",
                                            "a.bundle", "b.bundle", "c.bundle"};
    // The fixed seed gives the same sequence in each run, so a failure can be repeated.
    std::mt19937 random(7);
    std::vector<AssetHandle> held;
    for (int step = 0; step < 3000; ++step) {
        // Of the 8 values, 0 to 2 load an asset and 3 loads a whole bundle. 4 unloads by address
        // in steps divisible by 10 and otherwise releases a handle, like 5 and 6. 7 runs a frame,
        // as does a release when nothing is held.
        const unsigned choice = random() % 8;
        if (choice < 3)
            held.push_back(Load(paths[random() % paths.size()]));
        else if (choice == 3)
            held.push_back(DB().LoadAllAssets("asset://a.bundle"));
        else if (choice == 4 && step % 10 == 0)
            DB().ReleaseByUrl("asset://" + paths[random() % paths.size()], Mode::All);
        else if (choice < 7 && !held.empty()) {
            // Moves a random handle to the end, where it can be removed without shifting the
            // others. The handle may belong to an asset that ReleaseByUrl has already unloaded.
            std::swap(held[random() % held.size()], held.back());
            DB().Release(held.back());
            held.pop_back();
        } else
            Frames(1);
    }
    // Let the open loads finish first: a handle that is still loading after this is stuck.
    Frames(9);
    for (AssetHandle handle : held) EXPECT_NE(DB().GetStatus(handle), Status::Loading);
    for (AssetHandle handle : held) DB().Release(handle);
    Frames(1);
    for (const std::string& path : paths) EXPECT_EQ(StatusOf(path), Status::Invalid) << path;
}

TEST_F(AssetDBTest, ReleaseModeDecidesWhetherDependenciesAreUnloaded) {
    AddCommonAndFonts();
    Load("shared/fonts/font.txt");
    Load("ui/common/frame.txt");
    for (int i = 0; i < 3; ++i) Load("ui/common/icon.txt");
    Frames(6);
    // One call removes all 3 references of icon. With Self, its bundle loses only the one that
    // icon held and goes from 2 to 1, because frame still needs it.
    DB().ReleaseByUrl("asset://UI/common/icon.txt", Mode::Self);
    EXPECT_EQ(StatusOf("ui/common/icon.txt"), Status::Invalid);
    EXPECT_EQ(Count("ui/common.bundle"), 1);
    // All also closes the bundles it depends on. The fonts are closed although font.txt was loaded
    // on its own and never released.
    DB().ReleaseByUrl("asset://ui/common.bundle", Mode::All);
    EXPECT_EQ(StatusOf("ui/common.bundle"), Status::Invalid);
    EXPECT_EQ(StatusOf("shared/fonts.bundle"), Status::Invalid);
}

TEST_F(AssetDBTest, ClosingABundleUnloadsItsAssetsEvenIfTheyAreInUse) {
    AddBundle("ui", {{"a.prefab", "/A\n"}});
    Start();
    const AssetHandle handle = Load("ui/a.prefab");
    Frames(6);
    // The view is not a reference that the database counts. The release below is therefore the
    // last one, and the view must notice that its asset is gone.
    const AssetRef<engine::Asset> view = DB().GetAsset(handle);
    ASSERT_TRUE(engine::Exists(view));
    DB().Release(handle);
    EXPECT_FALSE(engine::Exists(view));
}

TEST_F(AssetDBTest, LoadsAllAssetsOfABundle) {
    AddCommonAndFonts();
    Load("ui/common/icon.txt");
    const AssetHandle all = DB().LoadAllAssets("asset://UI/common.bundle");
    Frames(6);
    EXPECT_EQ(DB().GetStatus(all), Status::Succeeded);
    // The bundle has three files, but frame.sprite is not an asset of its own, so there are 2
    // handles.
    EXPECT_EQ(DB().GetAllAssetHandles(all).size(), 2u);
    EXPECT_THAT(DB().GetAllText(all),
                ElementsAre(Pointee(std::string("icon")), Pointee(std::string("frame"))));
    // Both assets are texts, so the list of other assets is empty. In the next line, the handle
    // belongs to a single asset and not to a whole bundle, which gives an empty list instead of an
    // error.
    EXPECT_THAT(DB().GetAllAsset(all), IsEmpty());
    EXPECT_THAT(DB().GetAllBytes(HandleOf("ui/common/icon.txt")), IsEmpty());
    // One reference from Load() and one from LoadAllAssets(). Releasing the latter keeps icon with
    // 1 and unloads frame, which nothing else holds.
    EXPECT_EQ(Count("ui/common/icon.txt"), 2);
    DB().Release(all);
    EXPECT_EQ(Count("ui/common/icon.txt"), 1);
    EXPECT_EQ(StatusOf("ui/common/frame.txt"), Status::Invalid);

    const AssetHandle unknown = DB().LoadAllAssets("asset://ui/none.bundle");
    Frames(1);
    EXPECT_EQ(DB().GetStatus(unknown), Status::Failed);
    EXPECT_THROW(DB().LoadAllAssets("asset://ui/common"), std::invalid_argument);
    EXPECT_THROW(DB().Load("ui/common/icon.txt"), std::invalid_argument);
}

TEST_F(AssetDBTest, ABundleCanBeLoadedByItsOwnAddress) {
    AddCommonAndFonts();
    const AssetHandle bundle = Load("ui/common.bundle");
    Frames(6);
    EXPECT_EQ(DB().GetStatus(bundle), Status::Succeeded);
    const AssetHandle icon = Load("ui/common/icon.txt");
    Frames(3);
    // The bundle has its own reference from the first Load(), so it stays open when its only
    // loaded asset goes.
    DB().Release(icon);
    EXPECT_EQ(DB().GetStatus(bundle), Status::Succeeded);
}

TEST_F(AssetDBTest, ReadsBundlesWithAdditionalBytesAtTheBeginning) {
    // The length 2 must be given, because the text starts with a zero byte and would otherwise be
    // empty.
    AddBundle("hidden", {{"a.bytes", std::string("\0\1", 2)}, {"b.txt", ""}});
    list += "\t\t1o\n";
    Start();
    const std::string path = folder + "/package/hidden.bundle";
    const std::string before = *engine::ReadFile(path);
    EXPECT_EQ(EncryptUtil::PrependEncryptHeadToFile(path, "hidden"), "");
    // The file grew by 8 bytes at the front, and the rest is unchanged.
    EXPECT_EQ(engine::ReadFile(path)->substr(8), before);
    Load("hidden/a.bytes");
    Load("hidden/b.txt");
    Frames(6);
    EXPECT_EQ(DB().GetBytes(HandleOf("hidden/a.bytes"))->size(), 2u);
    EXPECT_EQ(Text("hidden/a.bytes"), "(none)");
    EXPECT_EQ(Text("hidden/b.txt"), "");
    // The entry 1o is in the file list, but does not count as an asset.
    EXPECT_FALSE(DB().AssetExists("asset://hidden/1o"));
}

TEST_F(AssetDBTest, DownloadedFilesReplaceThoseOfThePackage) {
    AddFile("config/a.txt", "old");
    AddBundle("ui", {{"a.txt", "old"}});
    // Replaces config/a.txt although the case of the letters differs.
    AddOverride("Config/A.txt", "new");
    AddOverride("ui.bundle", Bundle("ui", {{"a.txt", "new"}, {"b.txt", "more"}}));
    // A last line without a line feed may have been cut off, so it is not used: b.txt is found
    // below, the third name is not.
    AddOverride("ui.assets", "a.txt\nb.txt\nlost without a line feed");
    AddOverride("more.bundle", Bundle("more", {{"c.txt", "c"}}));
    AddOverride("more.assets", "c.txt\n");
    AddOverride("more.deps", "\nui.bundle\n\n");  // empty lines are ignored
    AddOverride("entityscenes/x.txt", "x");
    Start();
    EXPECT_FALSE(DB().IsAvailable());  // false until all .assets files have been read
    // Requested before the file lists are read. The load waits and continues once they are known,
    // instead of failing because more/c.txt is not in the package.
    const AssetHandle early = Load("more/c.txt");
    Load("config/a.txt");
    Load("ui/a.txt");
    Frames(1);
    EXPECT_EQ(DB().GetStatus(early), Status::Loading);
    Frames(7);
    EXPECT_TRUE(DB().IsAvailable());
    EXPECT_EQ(Text("config/a.txt"), "new");
    EXPECT_EQ(Text("ui/a.txt"), "new");
    EXPECT_EQ(Text("more/c.txt"), "c");
    EXPECT_TRUE(DB().AssetExists("asset://UI/B.txt"));
    EXPECT_FALSE(DB().AssetExists("asset://ui/lost without a line feed"));
    EXPECT_FALSE(DB().AssetExists("asset://entityscenes/x.txt"));
    // GetFiles() lists files on their own and not the contents of bundles, so the texts in
    // ui.bundle do not appear.
    EXPECT_THAT(DB().GetFiles("asset://ui", ".txt"), IsEmpty());
    EXPECT_THAT(DB().GetFiles("asset://", ".deps"), ElementsAre("more.deps"));

    // Removing the folder unloads what came from it, even though the handles above were never
    // released.
    DB().UnMount(folder + "/player/assetDir");
    EXPECT_EQ(StatusOf("more/c.txt"), Status::Invalid);
    EXPECT_EQ(StatusOf("ui/a.txt"), Status::Invalid);
}

TEST_F(AssetDBTest, ReadsTheFileListOfThePackage) {
    // A line without a tab names a file, one tab a dependency and two tabs an asset of the bundle
    // above. The sample breaks this on purpose: a dependency before any bundle, an empty line, an
    // asset below readme.txt, which is no bundle, and a last line without a line feed. Lines that
    // end with \r\n are read like the others.
    list =
        "\tlost.bundle\n"
        "ui/common.bundle\r\n\tshared.bundle\r\n\t\ticon.txt\r\n"
        "\n"
        "readme.txt\n\t\tno_bundle.txt\n"
        "shared.bundle\n\t\ta.txt\n"
        "ui/last.txt";
    Start();
    using Type = AssetIndex::TaskType;
    const std::pair<const char*, Type> cases[] = {{"ui/common.bundle", Type::Bundle},
                                                  {"ui/common.bundle/*", Type::Bundle},
                                                  {"ui/common/icon.txt", Type::BundleAsset},
                                                  {"readme.txt", Type::Asset},
                                                  {"readme/no_bundle.txt", Type::None},
                                                  {"ui/last.txt", Type::None},
                                                  {"", Type::None}};
    for (const auto& [path, type] : cases)
        EXPECT_EQ(DB().GetTaskType(AssetIndex::ToKey(std::string("asset://") + path)), type)
            << path;
    EXPECT_THAT(loggedProblems, ElementsAre("AssetDB:  不存在，请检查清单文件!"));
}

TEST_F(AssetDBTest, AFileIsBinaryIfBytesAppearsOnlyAsItsExtension) {
    Start();
    const auto isBinary = [](const char* url) { return DB().IsBinaryFile(TovikString(url)); };
    EXPECT_TRUE(isBinary("asset://a/b.bytes"));
    // ".bytes" occurs twice here, so the file does not count as binary although it has the
    // extension.
    EXPECT_FALSE(isBinary("asset://a.bytes/b.bytes"));
    EXPECT_FALSE(isBinary("asset://a/b.txt"));
    EXPECT_FALSE(isBinary("asset"));
}

TEST_F(AssetDBTest, LoadingFailsInEditorMode) {
    // A separate database, which the test has to advance with Tick() itself. The mode is reported
    // once when it is created; Load() still gives a valid handle, and the failure shows in its
    // status after the tick.
    AssetDB db(16, AssetDB::LoadMode::Editor);
    EXPECT_EQ(loggedProblems.size(), 1u);
    const AssetHandle handle = db.Load("asset://a.txt");
    db.Tick();
    EXPECT_TRUE(db.IsValid(handle));
    EXPECT_EQ(db.GetStatus(handle), Status::Failed);
}

}  // namespace
