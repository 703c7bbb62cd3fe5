/*
 * Runs a MapLoader on small bundles of fake prefabs and scenes, and checks which objects, cached
 * scenes and references remain after a series of requests. Home sets appear as children of the
 * loader, while battle scenes go through its cache. Loading takes several frames, so a test either
 * lets frames pass before it looks, or makes a second request at once to overtake the first. A
 * fake screen records the calls that the player would see as a loading screen.
 */
#include "match_view/maps/map_loader.h"

#include <gmock/gmock.h>

#include <set>

#include "assets/package_test.h"
#include "core/app.h"
#include "match/player_facts.h"
#include "match_view/maps/map_loading_screen.h"

using engine::SceneObject;

namespace {

// One object stands in for both interfaces. The calls are joined into one string, so a single
// comparison checks their order, their number and their arguments.
class FakeLoadingScreen : public MapLoadingScreen, public PlayerFacts {
  public:
    void OpenLoading() override { callLog += "open "; }
    void CloseLoading() override { callLog += "close "; }
    void Progress(int percent) override { callLog += std::to_string(percent) + " "; }
    void OnMapFailed(const std::string& path) override { callLog += "no " + path; }
    // 0 selects the female home set, 1 the male one.
    int PlayerSex() const override { return isFemale ? 0 : 1; }

    bool isFemale = false;
    std::string callLog;
};

class MapLoaderTest : public PackageTest {
  protected:
    // The loader object already exists here, because members are initialized before this body. The
    // host and the bundles must be in place before Start() and before the first request.
    MapLoaderTest() {
        MapLoadingScreen::Use(&host);
        PlayerFacts::Use(&host);
        SceneObject::Create("App").AddComponent<App>();
        AddBundle("assetraw/homescene/prefab", {{"homescene_male.prefab", "/Male\n"},
                                                {"homescene_female.prefab", "/Female\n"},
                                                {"homescene_win.prefab", "/Win\n"},
                                                {"homelight.prefab", "/Light\n"}});
        AddBundle("scenes/battlescenes",
                  {{"a.scene", "/A\n"}, {"b.scene", "/B\n"}, {"c.scene", "/C\n"}});
        Start();
    }
    ~MapLoaderTest() override {
        // The host ends with the fixture, so the global pointers to it must be cleared first.
        MapLoadingScreen::Use(nullptr);
        PlayerFacts::Use(nullptr);
    }

    static std::string Path(const std::string& name) {
        return "Scenes/BattleScenes/" + name + ".scene";
    }
    // Lets ten frames pass so that loading can finish. The multiset sorts the names, which makes
    // the expected order independent of the loading order, and it keeps duplicates, so a second
    // light would be noticed.
    std::multiset<std::string> HomeNodes() {
        Frames(10);
        std::multiset<std::string> names;
        for (auto& child : loader.Object().Children()) names.insert(child->Name());
        return names;
    }
    void OpenScene(const std::string& name) {
        loader.ChangeScene(name);
        Frames(10);
    }
    static int RefCount(const std::string& name) {
        AssetDB& db = AssetsManager::DB();
        return db.GetRefCount(db.GetHandle(AssetIndex::ToKey("asset://" + Path(name))));
    }

    FakeLoadingScreen host;
    MapLoader& loader = SceneObject::Create("Maps").AddComponent<MapLoader>();
};

TEST_F(MapLoaderTest, ShowsOnlyTheLastRequestedHomeSet) {
    loader.StartLoad();
    // No frame has passed since StartLoad(), so this request overtakes the first one. Both share
    // one opening and closing of the screen.
    loader.ChangeBattleLvResultScene(true);
    // The normal scene and the scene for a victory contain the same light, so it must appear only
    // once.
    EXPECT_THAT(HomeNodes(), testing::ElementsAre("Light(Clone)", "Win(Clone)"));
    EXPECT_EQ(host.callLog, "open 50 100 close ");
    host.isFemale = true;
    int finished = 0;
    loader.AddLoadFinish([&] { ++finished; });
    loader.StartLoad();
    EXPECT_THAT(HomeNodes(), testing::ElementsAre("Female(Clone)", "Light(Clone)"));
    // A callback serves one load only: this further load must not raise the count to 2.
    loader.StartLoad();
    EXPECT_EQ(finished, 1);
}

TEST_F(MapLoaderTest, LoadCallbackCanRemoveTheHomeSet) {
    loader.StartLoad();
    HomeNodes();  // waits until all nodes are loaded, so that the next load finishes at once
    // The callback removes the set while the loader is still finishing the load. No node may be
    // left or added afterwards, and the default set must still be loadable.
    loader.AddLoadFinish([this] { loader.ClearPreScene(); });
    loader.StartLoad();
    EXPECT_THAT(HomeNodes(), testing::IsEmpty());
    loader.ChangeDefaultScene();
    EXPECT_THAT(HomeNodes(), testing::SizeIs(2));
}

TEST_F(MapLoaderTest, KeepsTheTwoLatestBattleScenes) {
    for (const char* name : {"A", "B", "A", "B"}) OpenScene(name);
    // The list has the scenes that were left, latest first. After A, B, A, B, scene B is open, and
    // A was left after the first visit to B. Opening C leaves B, which gives B, A. Unloading
    // leaves C, which gives C, B and pushes A out.
    EXPECT_EQ(loader.Cache().KeyList(), (std::vector{Path("A"), Path("B")}));
    EXPECT_EQ(RefCount("A"), 2);
    OpenScene("C");
    EXPECT_EQ(loader.Cache().KeyList(), (std::vector{Path("B"), Path("A")}));
    loader.UnloadBattleScene();
    EXPECT_EQ(loader.Cache().KeyList(), (std::vector{Path("C"), Path("B")}));
    EXPECT_EQ(RefCount("A"), 0);  // scene A was opened twice, and both references are released
    EXPECT_EQ(RefCount("B"), 2);
}

TEST_F(MapLoaderTest, OnlyTheLastBattleSceneIsOpen) {
    std::string root;
    loader.ChangeScene("A", [&](SceneObject& first) { root = first.Name(); });
    Frames(10);
    EXPECT_EQ(root, "A");
    EXPECT_EQ(&engine::Scene::Active(), loader.Cache().CurScene());
    loader.ChangeScene("B");
    // No frame passes between the two requests, so B is outdated before it can be shown.
    loader.ChangeScene("C");
    Frames(20);
    EXPECT_EQ(SceneObject::FindActive("A"), nullptr);
    EXPECT_EQ(SceneObject::FindActive("B"), nullptr);
    EXPECT_NE(SceneObject::FindActive("C"), nullptr);
    EXPECT_EQ(&engine::Scene::Active(), loader.Cache().CurScene());
    loader.UnloadBattleScene();
    // The reference turns false if the object is destroyed, so it tells whether the unloading also
    // took an object that was created later in the same frame.
    const engine::Ref<SceneObject> later = &SceneObject::Create("Later");
    Frames(1);
    EXPECT_EQ(SceneObject::FindActive("C"), nullptr);
    EXPECT_TRUE(later);  // created after the unloading, so it belongs to the next scene
}

TEST_F(MapLoaderTest, ResultPageHasItsRoomAtOnce) {
    OpenScene("A");
    loader.ChangeBattleLvResultScene(true);
    // No frame has passed since the request, so the room must exist as soon as the call returns.
    EXPECT_NE(SceneObject::FindActive("Win(Clone)"), nullptr);
}

// If a map can't be loaded, the loading screen must close. Otherwise the player could not continue.
TEST_F(MapLoaderTest, MissingMapClosesTheLoadingScreen) {
    bool isHandled = false;
    loader.ChangeScene("lost", [&](SceneObject&) { isHandled = true; });
    Frames(10);
    // The screen closes before the failure is reported, and no progress is shown. The map that was
    // not found must not enter the cache when it is unloaded.
    EXPECT_EQ(host.callLog, "open close no " + Path("lost"));
    EXPECT_FALSE(isHandled);
    loader.UnloadBattleScene();
    EXPECT_TRUE(loader.Cache().KeyList().empty());
}

}  // namespace
