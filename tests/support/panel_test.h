// Fixture for panels that need neither the tables nor a server. Opens panels and taps on their
// nodes, which are found by the names of the fields in the panel's properties.
#pragma once

#include "assets/assets_manager.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/timers/timer_system.h"
#include "engine/tasks/background.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "support/engine_test.h"
#include "ui/framework/ui_mgr.h"

// GoogleTest makes a new fixture object for each test, so the scene below is built again each
// time. A test first opens a panel, then calls Run so that it can load, and only then uses Node,
// Text or Tap.
class PanelTest : public EngineTest {
  protected:
    PanelTest() {
        engine::FinishWorkEveryFrame(true);
        AssetsManager::InitApp();
        auto& app = engine::SceneObject::Create("App").AddComponent<App>();
        app.audioManager = std::make_shared<AudioManager>();
        app.timerSystem = std::make_shared<TimerSystem>();
        auto& ui = engine::SceneObject::Create("UI");
        // The manager's root is the object that carries the manager itself.
        ui.AddComponent<UIMgr>().m_Root = &ui;
        ui.AddComponent<engine::EventSystem>();
    }
    static void Run(double seconds) {
        // Adding 0.5 rounds to the nearest frame, because the cast cuts off decimals. Run(0.2)
        // gives 12.5 and so 12 frames; Run(0.5) gives 30.
        for (int frames = static_cast<int>(seconds * 60 + 0.5); frames > 0; --frames) {
            engine::Step(1 / 60.0);
            AssetsManager::Update();
            App::Instance->timerSystem->Tick();
        }
    }

    template <class Panel>
    static engine::SceneObject& Node(std::string_view name) {
        // The panel must have a view and the name must belong to one of its exported fields,
        // because neither pointer is checked.
        const UIView* const view = Panels::Find(Panel::Info()).View();
        return *view->Object().template Get<UIViewProperties>()->GetExportGameObject(name);
    }
    template <class Panel>
    static std::string Text(std::string_view name) {
        return Node<Panel>(name).template Get<engine::Text>()->text;
    }
    // Returns the reason that is shown on a disabled button, or "" if the button is enabled.
    template <class Panel>
    static std::string DisabledReason(std::string_view face = "disabledReason") {
        const engine::SceneObject& node = Node<Panel>(face);
        // The reason node is inactive while the button is enabled, so its words are not read then.
        if (!node.ActiveSelf()) return "";
        engine::Text& words = *node.Find("words")->Get<engine::Text>();
        EXPECT_TRUE(words.Fits()) << words.text;
        // A text that continues on a second line has more than one rectangle.
        EXPECT_EQ(words.RectsOf(0, static_cast<int>(words.text.size())).size(), 1)
            << "breaks the line: " << words.text;
        return words.text;
    }
    template <class Panel>
    static void Tap(std::string_view name) {
        engine::Input::Tap(
            Node<Panel>(name).template Get<engine::Rectangle>()->ScreenRect().Center());
        // Gives the panel 30 frames to react, so a test can check the result directly after Tap.
        Run(0.5);
    }
    template <class Panel>
    static void TapTwice(std::string_view name) {
        engine::Input::Tap(
            Node<Panel>(name).template Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.2);
        // Looks the node up again, so the panel must still be open 12 frames after the first tap.
        Tap<Panel>(name);
    }

    std::string callLog;
};
