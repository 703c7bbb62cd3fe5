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
    // Requests a text asset and records its contents or the error.
    AssetsManager::Request Ask(const std::string& path, const std::string& who = "") {
        return AssetsManager::LoadAsync(
            path, [this, who](const std::string& text) { heard.push_back(who + text); },
            [this, who](const std::string& error) { heard.push_back(who + error); });
    }
    std::vector<std::string> heard;
};

TEST_F(AssetsManagerTest, ServesAllWhoAskForOneAddressWithOneRequest) {
    AddFile("config/ui.txt", "hello");
    Start();
    const auto first = Ask("Config/UI.txt", "1 "), second = Ask("config/ui.txt", "2 ");
    EXPECT_EQ(first, second);
    EXPECT_EQ(first->refCount, 2);
    EXPECT_THAT(heard, IsEmpty());
    Frames(3);
    EXPECT_THAT(heard, ElementsAre("1 hello", "2 hello"));
    Ask("config/ui.txt", "3 ");  // already loaded, so the callback runs at once
    EXPECT_THAT(heard, ElementsAre("1 hello", "2 hello", "3 hello"));
    Frames(3);
    EXPECT_EQ(heard.size(), 3u);
}

TEST_F(AssetsManagerTest, TellsEveryoneWhoWaitsWhenThereIsNoAsset) {
    AddFile("empty.txt", "");
    Start();
    for (const char* path : {"missing.txt", "empty.txt"}) {
        heard.clear();
        complaints.clear();
        const auto request = Ask(path, "1 ");
        Ask(path, "2 ");
        Frames(3);
        const std::string error = "Load asset failed: asset://" + std::string(path);
        EXPECT_THAT(heard, ElementsAre("1 " + error, "2 " + error));
        EXPECT_EQ(request->error, error);
        EXPECT_FALSE(AssetsManager::DB().IsValid(
            AssetsManager::DB().GetHandle(AssetIndex::ToKey("asset://" + std::string(path)))));
        Ask(path, "3 ");
        Frames(3);
        EXPECT_THAT(heard, Contains("3 " + error));
        EXPECT_EQ(std::count(complaints.begin(), complaints.end(), "Assets: " + error), 1);
    }
}

TEST_F(AssetsManagerTest, RefusesRequestsWithoutPathOrHandler) {
    Start();
    EXPECT_EQ(Ask(""), nullptr);
    EXPECT_EQ(AssetsManager::LoadAsync("a.txt", std::function<void(const std::string&)>()),
              nullptr);
    EXPECT_THAT(complaints, ElementsAre("Assets: path is null", "Assets: handler is null"));
}

TEST_F(AssetsManagerTest, AFailingHandlerIsCalledOnceAndKeepsNobodyFromTheirAssets) {
    AddFile("a.txt", "a");
    AddFile("b.txt", "b");
    Start();
    int calls = 0;
    AssetsManager::LoadAsync("a.txt", [&](const std::string&) {
        ++calls;
        throw std::runtime_error("a bad cell");
    });
    Ask("a.txt");
    Ask("b.txt");
    Frames(5);
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(heard, ElementsAre("a", "b"));
}

TEST_F(AssetsManagerTest, HandlersMayAskForMore) {
    for (char name = 'a'; name <= 'z'; ++name) AddFile(std::string(1, name) + ".txt", "next");
    Start();
    std::string order;
    std::function<void(char)> ask = [&](char name) {
        if (name > 'z') return;
        AssetsManager::LoadAsync(std::string(1, name) + ".txt", [&, name](const std::string&) {
            order += name;
            ask(name + 1);
            ask(name + 2);
        });
    };
    ask('y');
    Frames(4);
    EXPECT_EQ(order, "yz");
    order.clear();
    ask('t');
    Frames(30);
    EXPECT_EQ(order.substr(0, 3), "tuv");
}

TEST_F(AssetsManagerTest, SweepsOutWhatNobodyHolds) {
    AddFile("a.txt", "a");
    Start();
    const TovikString url = AssetIndex::ToKey("asset://a.txt");
    const auto isLoaded = [&] {
        return AssetsManager::DB().IsValid(AssetsManager::DB().GetHandle(url));
    };
    const auto request = Ask("a.txt");
    Frames(240);
    AssetsManager::Unload(request);
    EXPECT_EQ(Ask("a.txt"), request);  // requested again before it was unloaded
    Frames(20);
    EXPECT_TRUE(isLoaded());
    AssetsManager::Unload(request);
    Frames(502 - 260 - 1);
    EXPECT_TRUE(isLoaded());
    Frames(1);
    EXPECT_FALSE(isLoaded());

    AssetsManager::Preload("a.txt");
    AssetsManager::Unload(Ask("a.txt"));
    Frames(252);
    EXPECT_TRUE(isLoaded());
}

TEST_F(AssetsManagerTest, AnOwnerHoldsTheAssetAndFallsSilentWithItsEnd) {
    AddFile("a.txt", "a");
    Start();
    const auto load = [this](const engine::Owner& owner) {
        AssetsManager::Load(&owner, "a.txt",
                            [this](const std::string& text) { heard.push_back(text); });
    };
    {
        const engine::Owner gone;
        load(gone);
    }
    Frames(3);
    EXPECT_THAT(heard, IsEmpty());

    const auto url = AssetIndex::ToKey("asset://a.txt");
    auto owner = std::make_unique<engine::Owner>();
    for (int i = 0; i < 3; ++i) load(*owner);
    Frames(600);
    EXPECT_THAT(heard, ElementsAre("a", "a", "a"));
    EXPECT_TRUE(AssetsManager::DB().IsValid(AssetsManager::DB().GetHandle(url)));
    owner.reset();
    Frames(251);
    EXPECT_FALSE(AssetsManager::DB().IsValid(AssetsManager::DB().GetHandle(url)));
}

TEST_F(AssetsManagerTest, LoadsTemplatesWithTheirPicturesOutOfBundles) {
    std::filesystem::create_directories(folder);
    engine::SavePicture(engine::Texture(4, 2), folder + "/picture.png");
    AddBundle("ui/icons", {{"Coin.png", *engine::ReadFile(folder + "/picture.png")},
                           {"Coin.sprite", R"({"border": [1, 0, 1, 0], "pixelsPerUnit": 50})"},
                           {"broken.png", "nonsense"}});
    AddBundle("ui/views", {{"main.prefab", "/Main\n  Image sprite=ui/icons/Coin.png\n"}},
              {"ui/icons"});
    std::replace(list.begin(), list.end(), 'C', 'c');  // names in the list are lower case
    Start();
    AssetRef<ViewTemplate> view;
    AssetRef<Sprite> coin;
    AssetRef<engine::Texture> texture;
    AssetsManager::LoadAsync("ui/views/main.prefab",
                             [&](const AssetRef<ViewTemplate>& loaded) { view = loaded; });
    AssetsManager::LoadAsync("UI/icons/coin.png",
                             [&](const AssetRef<Sprite>& loaded) { coin = loaded; });
    AssetsManager::LoadAsync("ui/icons/coin.png",
                             [&](const AssetRef<engine::Texture>& loaded) { texture = loaded; });
    AssetsManager::LoadAsync(
        "ui/icons/broken.png", [](const AssetRef<Sprite>&) { FAIL(); },
        [this](const std::string& error) { heard.push_back(error); });
    Frames(6);
    ASSERT_TRUE(view && coin);
    EXPECT_EQ(coin->border.left, 1);
    EXPECT_EQ(coin->pixelsPerUnit, 50);
    EXPECT_EQ(coin->texture, texture);
    EXPECT_EQ(texture->width, 4);
    EXPECT_THAT(heard, ElementsAre("Load asset failed: asset://ui/icons/broken.png"));
    EXPECT_EQ(view->Instantiate().Get<engine::Image>()->sprite, coin);
}

TEST_F(AssetsManagerTest, OpensScenesAndSaysWhenTheyCannotBe) {
    AddBundle("scenes", {{"Court1.scene", "/Net\n/Floor\n"}, {"Court2.scene", "/Net\n"}});
    list += "\t\tghost.scene\n";
    std::replace(list.begin(), list.end(), 'C', 'c');
    Start();
    SceneObject::Create("first");
    const auto listening =
        AssetsManager::SceneLoaded().Add([this](engine::Scene& scene, LoadSceneMode mode) {
            EXPECT_EQ(mode, LoadSceneMode::Additive);
            heard.push_back(fmt::format("{} {}", scene.Name(), scene.Roots().size()));
        });
    AssetsManager::LoadBattleSceneAsync("Scenes/Court1.scene", LoadSceneMode::Additive);
    Frames(5);
    AssetsManager::LoadBattleSceneAsync("Scenes/Court1.scene", LoadSceneMode::Additive);
    AssetsManager::LoadBattleSceneAsync("scenes/ghost.scene", LoadSceneMode::Additive,
                                        [this](const std::string&) { heard.push_back("failed"); });
    Frames(5);
    EXPECT_THAT(heard, ElementsAre("Court1 2", "Court1 2", "failed"));
    AssetsManager::LoadBattleSceneAsync(
        "court1", LoadSceneMode::Single,
        [this](const std::string& error) { heard.push_back(error); });
    EXPECT_EQ(heard.back(), "[AssetDB] invalid scene url: asset://court1");

    // The scene is released while it loads. The waiting caller gets an error, but none is logged.
    complaints.clear();
    AssetsManager::LoadBattleSceneAsync("Scenes/Court2.scene", LoadSceneMode::Additive,
                                        [this](const std::string& e) { heard.push_back(e); });
    AssetsManager::ReleaseBattleScene("Scenes/Court2.scene");
    Frames(5);
    EXPECT_EQ(heard.back(), "Load asset failed: asset://scenes/court2.scene");
    EXPECT_THAT(complaints, IsEmpty());

    AssetsManager::ReleaseBattleScene("Scenes/Court1.scene");
    Frames(1);
    EXPECT_NE(engine::Scene::Find("Court1"), nullptr);
    AssetsManager::ReleaseBattleScene("Scenes/Court1.scene");
    AssetsManager::ReleaseBattleScene("Scenes/Never.scene");
    Frames(1);
    EXPECT_FALSE(AssetsManager::DB().IsValid(
        AssetsManager::DB().GetHandle(AssetIndex::ToKey("asset://scenes/court1.scene"))));
}

}  // namespace
