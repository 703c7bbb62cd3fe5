/*
 * These tests write files and bundles into a temporary package, call Start(), request assets
 * through AssetsManager and then advance time with Frames(). The callbacks append to `received`,
 * so a test can check their order and number as well as their content. Files must be added before
 * Start(), because that call writes the package's file list. Apart from requests that are refused
 * or already loaded, nothing arrives until frames run. Several tests therefore count frames
 * exactly, to check when an unused asset leaves the database.
 */
#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"

using engine::AssetRef;
using engine::SceneObject;
using engine::Sprite;
using engine::ViewTemplate;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct AssetsManagerTest : PackageTest {
    // Requests a text asset. Adds its content or the error to `received`, after `prefix`.
    AssetsManager::Request RequestText(const std::string& path, const std::string& prefix = "") {
        // The prefix is captured by value, because the callbacks can run frames after this method
        // has returned. They also hold `this`, so the fixture must outlive its pending requests.
        return AssetsManager::LoadAsync(
            path, [this, prefix](const std::string& text) { received.push_back(prefix + text); },
            [this, prefix](const std::string& error) { received.push_back(prefix + error); });
    }
    std::vector<std::string> received;
};

TEST_F(AssetsManagerTest, RequestsForTheSamePathShareOneObject) {
    AddFile("config/ui.txt", "hello");
    Start();
    const auto first = RequestText("Config/UI.txt", "1 "),
               second = RequestText("config/ui.txt", "2 ");
    // The two paths differ in case but give the same request object. Each call adds a reference,
    // so two calls to Unload would be needed to release it.
    EXPECT_EQ(first, second);
    EXPECT_EQ(first->refCount, 2);
    EXPECT_THAT(received, IsEmpty());
    Frames(3);
    EXPECT_THAT(received, ElementsAre("1 hello", "2 hello"));
    RequestText("config/ui.txt", "3 ");  // the file is already loaded, so the callback runs at once
    EXPECT_THAT(received, ElementsAre("1 hello", "2 hello", "3 hello"));
    // More frames must not run the third callback again, as it has already been called inside
    // LoadAsync.
    Frames(3);
    EXPECT_EQ(received.size(), 3u);
}

TEST_F(AssetsManagerTest, CallsAllErrorHandlersIfAnAssetIsMissingOrEmpty) {
    AddFile("empty.txt", "");
    Start();
    // The first path is not in the file list. The second is listed but has no bytes. Both must end
    // in the same error.
    for (const char* path : {"missing.txt", "empty.txt"}) {
        received.clear();
        loggedProblems.clear();
        const auto request = RequestText(path, "1 ");
        RequestText(path, "2 ");
        Frames(3);
        const std::string error = "Load asset failed: asset://" + std::string(path);
        EXPECT_THAT(received, ElementsAre("1 " + error, "2 " + error));
        EXPECT_EQ(request->error, error);
        // A failed asset must not stay in the database, where later requests would find it as if
        // it were loaded.
        EXPECT_FALSE(AssetsManager::DB().IsValid(
            AssetsManager::DB().GetHandle(AssetIndex::ToKey("asset://" + std::string(path)))));
        // A request made after the failure gets the error as well, but the problem is logged once
        // per path, not once per request.
        RequestText(path, "3 ");
        Frames(3);
        EXPECT_THAT(received, Contains("3 " + error));
        EXPECT_EQ(std::count(loggedProblems.begin(), loggedProblems.end(), "Assets: " + error), 1);
    }
}

TEST_F(AssetsManagerTest, RefusesRequestsWithoutPathOrHandler) {
    Start();
    EXPECT_EQ(RequestText(""), nullptr);
    // The empty function is written with its full type, because the parameter type of the handler
    // selects which kind of asset is loaded.
    EXPECT_EQ(AssetsManager::LoadAsync("a.txt", std::function<void(const std::string&)>()),
              nullptr);
    EXPECT_THAT(loggedProblems, ElementsAre("Assets: path is null", "Assets: handler is null"));
    const engine::Owner owner;
    bool hasFailed = false;
    AssetsManager::Load(
        &owner, "", [](const std::string&) {}, [&](const std::string&) { hasFailed = true; });
    // No frame runs before this check, so the error handler must be called before Load returns.
    EXPECT_TRUE(hasFailed) << "a caller may wait for the result";
}

TEST_F(AssetsManagerTest, AHandlerThatThrowsDoesNotStopOtherHandlers) {
    AddFile("a.txt", "a");
    AddFile("b.txt", "b");
    Start();
    int calls = 0;
    AssetsManager::LoadAsync("a.txt", [&](const std::string&) {
        ++calls;
        throw std::runtime_error("a bad cell");
    });
    // This is a second handler for the asset whose first handler throws. It must still be called,
    // as must the handler of the next asset. `calls` stays at 1, so the throwing handler is not
    // tried again in later frames.
    RequestText("a.txt");
    RequestText("b.txt");
    Frames(5);
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(received, ElementsAre("a", "b"));
}

TEST_F(AssetsManagerTest, HandlersCanRequestMoreAssets) {
    for (char name = 'a'; name <= 'z'; ++name) AddFile(std::string(1, name) + ".txt", "next");
    Start();
    std::string order;
    // The function captures itself and `order` by reference, so both must exist until the last
    // callback has run. Names after 'z' end the recursion.
    std::function<void(char)> request = [&](char name) {
        if (name > 'z') return;
        AssetsManager::LoadAsync(std::string(1, name) + ".txt", [&, name](const std::string&) {
            order += name;
            request(name + 1);
            request(name + 2);
        });
    };
    // The callback of 'y' requests 'z' and the character after it, which is ignored. The callback
    // of 'z' requests nothing valid, so the order is "yz".
    request('y');
    Frames(4);
    EXPECT_EQ(order, "yz");
    order.clear();
    request('t');
    Frames(30);
    // Each callback asks for the next two names, so the number of callbacks grows quickly: 't'
    // leads to 33 if all are served. The test checks just the first three.
    EXPECT_EQ(order.substr(0, 3), "tuv");
}

TEST_F(AssetsManagerTest, UnloadsUnusedAssetsPeriodically) {
    AddFile("a.txt", "a");
    Start();
    const TovikString url = AssetIndex::ToKey("asset://a.txt");
    const auto isLoaded = [&] {
        return AssetsManager::DB().IsValid(AssetsManager::DB().GetHandle(url));
    };
    const auto request = RequestText("a.txt");
    // The frame counts expect a sweep for unused assets every 251 frames. The sweep at frame 251
    // falls into the 20 frames after the new request, when the asset is in use again.
    Frames(240);
    AssetsManager::Unload(request);
    // The file is requested again before it is unloaded, so it stays loaded.
    EXPECT_EQ(RequestText("a.txt"), request);
    Frames(20);
    EXPECT_TRUE(isLoaded());
    AssetsManager::Unload(request);
    // 240 + 20 frames have passed, so these 241 lead to frame 501. The asset must survive until
    // the second sweep at frame 502, although it has been unused since frame 260.
    Frames(502 - 260 - 1);
    EXPECT_TRUE(isLoaded());
    Frames(1);
    EXPECT_FALSE(isLoaded());

    // Preload keeps the asset without a request. Releasing the one request therefore changes
    // nothing, even though 252 frames include a sweep.
    AssetsManager::Preload("a.txt");
    AssetsManager::Unload(RequestText("a.txt"));
    Frames(252);
    EXPECT_TRUE(isLoaded());
}

TEST_F(AssetsManagerTest, AnAssetStaysLoadedUntilItsOwnerEnds) {
    AddFile("a.txt", "a");
    Start();
    const auto load = [this](const engine::Owner& owner) {
        AssetsManager::Load(&owner, "a.txt",
                            [this](const std::string& text) { received.push_back(text); });
    };
    {
        // This owner ends before a frame has run, so its callback must not be called.
        const engine::Owner gone;
        load(gone);
    }
    Frames(3);
    EXPECT_THAT(received, IsEmpty());

    const auto url = AssetIndex::ToKey("asset://a.txt");
    auto owner = std::make_unique<engine::Owner>();
    // The same owner may load an asset repeatedly. Each call has its own callback, and the end of
    // the owner gives all the references back.
    for (int i = 0; i < 3; ++i) load(*owner);
    Frames(600);
    EXPECT_THAT(received, ElementsAre("a", "a", "a"));
    EXPECT_TRUE(AssetsManager::DB().IsValid(AssetsManager::DB().GetHandle(url)));
    owner.reset();
    // Any 251 consecutive frames include one sweep, whatever the count was when the owner ended.
    Frames(251);
    EXPECT_FALSE(AssetsManager::DB().IsValid(AssetsManager::DB().GetHandle(url)));
}

TEST_F(AssetsManagerTest, LoadsTemplatesWithTheirImagesFromBundles) {
    std::filesystem::create_directories(folder);
    // The image is saved as a real file first, because the bundle needs valid PNG bytes.
    engine::SavePicture(engine::Texture(4, 2), folder + "/picture.png");
    AddBundle("ui/icons", {{"Coin.png", *engine::ReadFile(folder + "/picture.png")},
                           {"Coin.sprite", R"({"border": [1, 0, 1, 0], "pixelsPerUnit": 50})"},
                           {"broken.png", "nonsense"}});
    // The prefab refers to an image in another bundle, so the list must name ui/icons as a
    // dependency.
    AddBundle("ui/views", {{"main.prefab", "/Main\n  Image sprite=ui/icons/Coin.png\n"}},
              {"ui/icons"});
    // The names inside the bundles keep their capital letters, so this also checks that "coin.png"
    // finds "Coin.png".
    std::replace(list.begin(), list.end(), 'C', 'c');  // the package lists its files in lower case
    Start();
    AssetRef<ViewTemplate> view;
    AssetRef<Sprite> coin;
    AssetRef<engine::Texture> texture;
    AssetsManager::LoadAsync("ui/views/main.prefab",
                             [&](const AssetRef<ViewTemplate>& loaded) { view = loaded; });
    // The same image is requested as a sprite here and as a texture below. The sprite takes its
    // border and scale from Coin.sprite, and both requests must share one texture object.
    AssetsManager::LoadAsync("UI/icons/coin.png",
                             [&](const AssetRef<Sprite>& loaded) { coin = loaded; });
    AssetsManager::LoadAsync("ui/icons/coin.png",
                             [&](const AssetRef<engine::Texture>& loaded) { texture = loaded; });
    AssetsManager::LoadAsync(
        "ui/icons/broken.png", [](const AssetRef<Sprite>&) { FAIL(); },
        [this](const std::string& error) { received.push_back(error); });
    Frames(6);
    ASSERT_TRUE(view && coin);
    EXPECT_EQ(coin->border.left, 1);
    EXPECT_EQ(coin->pixelsPerUnit, 50);
    EXPECT_EQ(coin->texture, texture);
    EXPECT_EQ(texture->width, 4);
    EXPECT_THAT(received, ElementsAre("Load asset failed: asset://ui/icons/broken.png"));
    EXPECT_EQ(view->Instantiate().Get<engine::Image>()->sprite, coin);
}

TEST_F(AssetsManagerTest, OpensScenesAndReportsErrors) {
    AddBundle("scenes", {{"Court1.scene", "/Net\n/Floor\n"}, {"Court2.scene", "/Net\n"}});
    // Two tabs mark a file inside the bundle above. The list now promises a scene that the bundle
    // lacks, so the url is valid but loading fails.
    list += "\t\tghost.scene\n";
    std::replace(list.begin(), list.end(), 'C', 'c');
    Start();
    SceneObject::Create("first");
    const auto listening =
        AssetsManager::SceneLoaded().Add([this](engine::Scene& scene, LoadSceneMode mode) {
            EXPECT_EQ(mode, LoadSceneMode::Additive);
            received.push_back(fmt::format("{} {}", scene.Name(), scene.Roots().size()));
        });
    AssetsManager::LoadBattleSceneAsync("Scenes/Court1.scene", LoadSceneMode::Additive);
    Frames(5);
    // Loading the scene again opens a second copy and adds a second reference, which matters for
    // the releases below.
    AssetsManager::LoadBattleSceneAsync("Scenes/Court1.scene", LoadSceneMode::Additive);
    AssetsManager::LoadBattleSceneAsync(
        "scenes/ghost.scene", LoadSceneMode::Additive,
        [this](const std::string&) { received.push_back("failed"); });
    Frames(5);
    EXPECT_THAT(received, ElementsAre("Court1 2", "Court1 2", "failed"));
    AssetsManager::LoadBattleSceneAsync(
        "court1", LoadSceneMode::Single,
        [this](const std::string& error) { received.push_back(error); });
    // The path is not that of a known scene, so the error arrives at once, without a frame.
    EXPECT_EQ(received.back(), "[AssetDB] invalid scene url: asset://court1");

    // If a scene is released while it loads, its callback receives an error. Nothing is logged.
    loggedProblems.clear();
    AssetsManager::LoadBattleSceneAsync("Scenes/Court2.scene", LoadSceneMode::Additive,
                                        [this](const std::string& e) { received.push_back(e); });
    AssetsManager::ReleaseBattleScene("Scenes/Court2.scene");
    Frames(5);
    EXPECT_EQ(received.back(), "Load asset failed: asset://scenes/court2.scene");
    EXPECT_THAT(loggedProblems, IsEmpty());

    AssetsManager::ReleaseBattleScene("Scenes/Court1.scene");
    Frames(1);
    // One of the two references is left, so a Court1 scene must still be open.
    EXPECT_NE(engine::Scene::Find("Court1"), nullptr);
    AssetsManager::ReleaseBattleScene("Scenes/Court1.scene");
    AssetsManager::ReleaseBattleScene("Scenes/Never.scene");
    Frames(1);
    // The scene asset leaves the database one frame after its last release. It does not wait for
    // the periodic sweep, as fewer than 251 frames have run.
    EXPECT_FALSE(AssetsManager::DB().IsValid(
        AssetsManager::DB().GetHandle(AssetIndex::ToKey("asset://scenes/court1.scene"))));
}

}  // namespace
