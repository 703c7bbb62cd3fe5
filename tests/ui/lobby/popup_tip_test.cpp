#include "assets/assets_manager.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/files/files.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "support/engine_test.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"

namespace {

class PopupTipTest : public EngineTest {
  protected:
    PopupTipTest() {
        engine::FinishWorkEveryFrame(true);
        AssetsManager::InitApp();
        auto& app = engine::SceneObject::Create("App").AddComponent<App>();
        app.audioManager = std::make_shared<AudioManager>();
        auto& ui = engine::SceneObject::Create("UI");
        ui.AddComponent<UIMgr>().m_Root = &ui;
        ui.AddComponent<engine::EventSystem>();
    }
    static void Frames() {
        for (int i = 0; i < 30; ++i) {
            engine::Step(1 / 60.0);
            AssetsManager::Update();
        }
    }
    engine::SceneObject& Node(const char* path) const { return *panel.View()->Object().Find(path); }
    std::string Text(const char* path) const { return Node(path).Get<engine::Text>()->text; }
    void Tap(const char* path) {
        engine::Input::Tap(Node(path).Get<engine::Rectangle>()->ScreenRect().Center());
        Frames();
    }

    IUIViewBehaviour& panel = Panels::Find(UIPopupTip::Info());
    std::string heard;
};

constexpr const char* Confirm = "content/Buttons/confirm";
constexpr const char* Cancel = "content/Buttons/cancle";

TEST_F(PopupTipTest, TheLastQuestionIsTheOneThatIsAnswered) {
    UIPopupTip::ShowTips("提示", "first", [this] { heard += "first "; });
    UIPopupTip::ShowTips(
        "提示", "second", [this] { heard += "yes "; }, [this] { heard += "no "; }, true, "好");
    Frames();
    EXPECT_EQ(Text("content/contentInfo"), "second");
    EXPECT_EQ(Text("content/Buttons/confirm/confirmText"), "好");
    Tap(Cancel);
    EXPECT_EQ(heard, "no ");
    EXPECT_EQ(panel.State(), UIState::Close);

    UIPopupTip::ShowTips("提示", "third", nullptr);
    Frames();
    EXPECT_EQ(Text("content/Buttons/confirm/confirmText"), "确认");
    EXPECT_FALSE(Node(Cancel).ActiveSelf());
    Tap(Confirm);
    EXPECT_EQ(panel.State(), UIState::Close);
}

TEST_F(PopupTipTest, AnAnswerMayLeadToTheNextQuestion) {
    UIPopupTip::ShowTips("提示", "sure?", [this] {
        UIPopupTip::ShowTips("提示", "really?", [this] { heard += "really "; });
    });
    Frames();
    Tap(Confirm);
    EXPECT_EQ(panel.State(), UIState::Open);
    EXPECT_EQ(Text("content/contentInfo"), "really?");
    Tap(Confirm);
    EXPECT_EQ(heard, "really ");
    EXPECT_EQ(panel.State(), UIState::Close);
}

}  // namespace
