/*
 * Checks controls whose content arrives some frames after it was requested: tips made from a
 * prefab in an asset bundle, and images downloaded over HTTP. Both groups start a second request
 * while the first still runs, then look at which result appears. The tips tests count the children
 * of one parent object. The image tests talk to a local server whose pictures are as wide as the
 * number in the URL, so the width of the texture tells which request it came from.
 */
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>
#include <thread>

#include "assets/package_test.h"
#include "config/tables/attributes_1.h"
#include "engine/draw/picture.h"
#include "engine/net/loopback.h"
#include "engine/ui/input.h"
#include "ui/framework/controls/ui_pop_tips_mgr.h"
#include "ui/framework/controls/ui_progress.h"
#include "ui/framework/controls/ui_raw_image.h"

using namespace engine;

namespace {

class TipsTest : public PackageTest {
  protected:
    TipsTest() {
        AddBundle("assetraw/prefabs/ui/items",
                  {{"item_tips.prefab", "/item_tips\n  /title\n    Text\n"}});
        Start();
    }
    static void Frame() {
        Frames(1);
        UIPopTipsMgr::Update();
    }
    // Destroyed children can still be in the list, so they are left out. Children that are not
    // tips count too.
    int Tips() const {
        int tips = 0;
        for (auto& child : parent.Children()) tips += !child->IsDestroyed();
        return tips;
    }

    SceneObject& parent = SceneObject::Create("Attribute");
};

TEST_F(TipsTest, ShowsOnlyTheLatestTipUntilTheNextTouch) {
    const auto create = [&](const char* text) {
        UIPopTipsMgr::CreateItem("AssetRaw/Prefabs/ui/items/item_tips.prefab", parent, {3, 4, 0},
                                 [text](SceneObject& tip) { tip.SetName(text); });
    };
    create("first");  // still loading when the second tip is created
    create("second");
    for (int i = 0; i < 6; ++i) Frame();
    // The first request must not add its own tip when its load ends, or there would be two.
    ASSERT_EQ(Tips(), 1);
    EXPECT_EQ(parent.Child(0).Name(), "second");
    EXPECT_EQ(parent.Child(0).Transform().Position(), Vector3(3, 4, 0));
    create("third");  // the tip's template is loaded now, so the tip appears at once
    EXPECT_EQ(Tips(), 1);

    // A tap before OnRelease() leaves the tip open, and so does OnRelease() by itself. The press
    // that follows it closes the tip.
    Input::Tap({1, 1});
    Frame();
    EXPECT_EQ(Tips(), 1);
    UIPopTipsMgr::OnRelease();
    Frame();
    EXPECT_EQ(Tips(), 1);
    Input::Down({1, 1}, 1);  // 1: the ID of another touch
    Frame();
    EXPECT_EQ(Tips(), 0);
}

TEST_F(TipsTest, HoldingAnAttributeIconShowsItsDescription) {
    for (const char* name : {"Slider", "data", "icon"}) SceneObject::Create(name, &parent);
    auto& slider = parent.Find("Slider")->AddComponent<Slider>();
    auto& value = parent.Find("data")->AddComponent<Text>();
    auto& icon = parent.Find("icon")->AddComponent<LongPressButton>();
    ASSERT_EQ(Attributes1Manager::Load("\n1,力量,0,击球更重,1,0,"), "");
    auto& bar = parent.AddComponent<UIProgress>();
    bar.InitType(static_cast<Configs::Attribute>(1));
    // The slider stops at 0 for a negative value, while the text shows the value as it is.
    bar.UpdateValue(-5, 10);
    EXPECT_EQ(slider.NormalizedValue(), 0);
    EXPECT_EQ(value.text, "-5");

    icon.OnPointerDown({});
    for (int i = 0; i < 6; ++i) Frame();
    // The three named children and the tip make 4, so the tip is Child(3).
    ASSERT_EQ(Tips(), 4);
    EXPECT_EQ(parent.Child(3).Find("title")->Get<Text>()->text, "击球更重");
    icon.OnPointerExit({});
    icon.OnPointerUp({});
    Input::Tap({1, 1});
    Frame();
    EXPECT_EQ(Tips(), 3);
}

// Responds with an image. The path of the request contains its width, for example "/3" for 3
// pixels.
void Serve(Loopback::Socket socket) {
    std::string request;
    boost::asio::read_until(socket, boost::asio::dynamic_buffer(request), "\r\n\r\n");
    const std::string file = testing::TempDir() + "served.png";
    // The request starts with "GET /", which is 5 characters, so atoi() reads the digits after it
    // and stops at the space: "GET /3 HTTP/1.1" gives 3.
    SavePicture(Texture(std::atoi(request.c_str() + 5), 1), file);
    const std::string body = *ReadFile(file);
    boost::asio::write(socket,
                       boost::asio::buffer(fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n"
                                                       "Connection: close\r\n\r\n{}",
                                                       body.size(), body)));
}

class RawImageTest : public EngineTest {
  protected:
    std::string Url(int width) { return fmt::format("http://{}/{}", server.Address(), width); }
    int Width() const { return rawImage.texture ? rawImage.texture->width : 0; }
    // Runs frames until the condition is true. Sleeps after each frame, so that the server can
    // respond.
    static void RunUntil(const std::function<bool()>& test, int maxFrames = 10000) {
        // When the frames run out, this returns without an error, so the caller must check the
        // result. The calls with 100 frames rely on that: they wait for a change that must not
        // come.
        for (int frames = 0; !test() && frames < maxFrames; ++frames) {
            Step(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    Loopback server{Serve};
    SceneObject& object = SceneObject::Create("Avatar");
    RawImage& rawImage = object.AddComponent<RawImage>();
    UIRawImage& image = object.AddComponent<UIRawImage>();
};

TEST_F(RawImageTest, ShowsOnlyTheLastUrl) {
    EXPECT_EQ(rawImage.color.a, 0);
    image.SetPath(Url(3));
    image.SetPath(Url(4));
    RunUntil([&] { return Width() > 0; });
    EXPECT_EQ(Width(), 4);
    EXPECT_EQ(rawImage.color, Color());
    image.SetPath(Url(5));
    // An empty URL cancels the download and hides the old image. Lists use it before they show
    // another row with the same node.
    image.SetPath("");
    RunUntil([&] { return Width() != 4; }, 100);
    // The old texture stays, and only the alpha of 0 hides it. Reset() below removes the texture
    // as well.
    EXPECT_EQ(Width(), 4);
    EXPECT_EQ(rawImage.color.a, 0);
    image.SetPath(Url(6));
    image.Reset();
    RunUntil([&] { return rawImage.texture != nullptr; }, 100);
    EXPECT_EQ(rawImage.texture, nullptr);
    image.SetPath("file:///etc/hostname");
    RunUntil([&] { return !loggedProblems.empty(); });
    EXPECT_TRUE(loggedProblems.back().starts_with("UI: Image download failed: "))
        << loggedProblems.back();
}

TEST_F(RawImageTest, ShowsAPreparedImageOnlyOnRequest) {
    image.SettingPrepareLoad(true);
    image.SetPath(Url(3));
    image.SetPath(Url(4));  // ignored: the first download still runs
    RunUntil([&] {
        // The condition is tested before each frame, so TrySetImg() is called again until the
        // download has ended. The width must be 0 before each call, because a prepared image does
        // not appear by itself.
        EXPECT_EQ(Width(), 0);
        image.TrySetImg();
        return Width() > 0;
    });
    EXPECT_EQ(Width(), 3);
}

}  // namespace
