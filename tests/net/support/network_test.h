// Fixture for a NetworkSystem that is connected to a local server. The server runs in real time.
// The client's time only advances when a test calls WaitUntil(), which waits for the server, or
// Run(), which does not.
#pragma once

#include <thread>

#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "local_server/local_server.h"
#include "net/network_screen.h"
#include "net/network_system.h"
#include "support/engine_test.h"

class NetworkTest : public EngineTest, public engine::Owner {
  protected:
    // Records when the game would block the player's input, and the messages that it would show.
    struct Screen : NetworkScreen {
        bool MayInterrupt() override { return !isPlaying; }
        void OpenReqMask() override { seen += "mask "; }
        void CloseReqMask() override { seen += "unmask "; }
        void ShowTip(const std::string& text) override { seen += text + " "; }
        void CloseTip() override { seen += "untip "; }
        void LogoutGameServer(const std::string& why) override {
            seen += "logout " + why + " ";
            if (onLogout) onLogout();
        }
        void OpenAnnouncement() override { seen += "announcement "; }
        void LatestBulletin() override { seen += "bulletin "; }

        bool isPlaying = false;
        std::string seen;
        std::function<void()> onLogout;
    };

    NetworkTest() {
        NetworkScreen::Use(&screen);
        app.timeMgr = std::make_shared<TimeMgr>();
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        app.globalDispatcher->Register(EventsDef::ON_NET_ERROR, this, &NetworkTest::OnEvent);
        app.globalDispatcher->Register(EventsDef::ON_ACCOUNT_BAN, this, &NetworkTest::OnEvent);
        app.globalDispatcher->Register(EventsDef::ON_ACCOUNT_OTHER_LOGIN, this,
                                       &NetworkTest::OnEvent);
    }
    ~NetworkTest() override {
        app.networkSystem = nullptr;
        NetworkScreen::Use(nullptr);
    }

    void Connect(const std::string& address, int trySendInterval = 300) {
        app.networkSystem = std::make_shared<NetworkSystem>(trySendInterval, 300, 3);
        app.networkSystem->Connect("ws://" + address + "/gateway", [this] {
            app.networkSystem->Dail(1, [this](bool isReconnection) { Login(isReconnection); });
        });
    }
    void Login(bool isReconnection) {
        ++dials;
        Root().Account().Login("local-login-token", "device", "", !isReconnection, GetLife(),
                               [this](const Account::LoginRsp&) {
                                   ++logins;
                                   app.networkSystem->UpdateProtoLoginStatus(1, true);
                               });
    }
    Protocol::Proto& Root() { return *app.networkSystem->proto(); }

    void Frame(double seconds) {
        engine::Step(seconds);
        app.timeMgr->OnUpdate();
        if (app.networkSystem) app.networkSystem->Update();
    }
    void Run(double seconds) {
        for (double time = 0; time < seconds - 1e-6; time += 0.02) Frame(0.02);
    }
    // Runs the client in real time until the condition is true, or the time is over. Returns
    // whether the condition is true.
    bool WaitUntil(double seconds, const std::function<bool()>& condition) {
        for (double time = 0; time < seconds; time += 0.002) {
            if (condition()) return true;
            Frame(0.002);
            server.WaitUntilIdle();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return condition();
    }
    bool LoggedIn() {
        return WaitUntil(10, [this] { return logins > 0; });
    }

    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    server::LocalServer server;
    Screen screen;
    std::string events;
    int dials = 0, logins = 0;

  private:
    void OnEvent(std::string text) { events += text + " "; }
};
