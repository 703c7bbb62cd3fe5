// Fixtures for tests that run the whole game and play it by touch. FirstSceneTest creates the first
// scene, as main() does. GameTest also runs the built-in server.
#pragma once

#include <filesystem>

#include "client/first_scene.h"
#include "client/services.h"
#include "core/app.h"
#include "data/player_datas.h"
#include "drive/screen_monitor.h"
#include "drive/swipe_player.h"
#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/tasks/background.h"
#include "engine/tasks/random.h"
#include "engine/ui/input.h"
#include "engine/ui/rectangle.h"
#include "local_server/local_server.h"
#include "match/battle_manager.h"
#include "support/engine_test.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/game_matches.h"

class FirstSceneTest : public EngineTest, public engine::Owner {
  protected:
    FirstSceneTest() {
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        engine::FinishWorkEveryFrame(true);
        engine::Random::Seed(1);
        engine::Screen::SetSize(540, 960);
        client::StartGame();
        client::BuildFirstScene();
    }

    PlayerDatas& player = PlayerDatas::GetInstance();
};

class GameTest : public FirstSceneTest {
  protected:
    void TearDown() override {
        for (const ScreenMonitor::Fault& fault : monitor.Faults())
            ADD_FAILURE() << fault.ToString();
    }

    // Runs frames until the condition is true. Returns false if this takes longer than the time.
    bool WaitFor(const std::function<bool()>& condition, double seconds = 20) const {
        for (double time = 0; time < seconds && !condition(); time += 1 / 60.0) {
            engine::Step(1 / 60.0);
            server.FinishFrame(1 / 60.0);
        }
        return condition();
    }
    void WaitFor(double seconds) const {
        WaitFor([] { return false; }, seconds);
    }
    // Plays the current match by swipes until it is over.
    static void PlayMatch() {
        SwipePlayer swipePlayer(1);
        for (int frame = 0; BattleManager::GetInstance().isInBattle && frame < 60 * 600; ++frame) {
            swipePlayer.Update(frame / 60.0);
            engine::Step(1 / 60.0);
        }
    }
    // Returns a node of an open panel, by the name of its field in the panel's properties.
    template <class Panel>
    static engine::SceneObject& Node(std::string_view name) {
        const UIView* const view = Panels::Find(Panel::Info()).View();
        return *view->Object().template Get<UIViewProperties>()->GetExportGameObject(name);
    }
    template <class Panel>
    static void Tap(std::string_view name) {
        const UIView* const view = Panels::Find(Panel::Info()).View();
        ASSERT_TRUE(view && view->Object().ActiveInHierarchy()) << name;
        engine::Input::Tap(
            Node<Panel>(name).template Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.3);
    }

    // Replaces a response of the server to an HTTP request. Each test has its own copy of the files
    // with the responses.
    void SetHttpResponse(const std::string& address, const std::string& text) const {
        EXPECT_EQ(engine::WriteFile(serverFiles + "/http/" + address + ".json", text), "");
    }

    const std::string serverFiles = [this] {
        std::filesystem::create_directories(folder);
        std::filesystem::copy("content/server", folder + "/server",
                              std::filesystem::copy_options::recursive);
        return folder + "/server";
    }();
    const std::string eventsFile = folder + "/events.jsonl";  // the analytics events
    server::LocalServer server{
        server::LocalServer::Options{.contentFolder = serverFiles, .eventsFile = eventsFile}};
    const std::string address = "http://" + server.Address();
    const std::string pages = "http://" + server.Host();  // address of the web pages
    const ScreenMonitor monitor;
};
