#include <fmt/format.h>

#include <chrono>
#include <thread>

#include "client/online.h"
#include "command.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "gameserver/account.pb.h"
#include "gameserver/player.pb.h"
#include "net/messages/text.h"
#include "net/network_screen.h"
#include "net/network_system.h"
#include "options.h"

namespace {

template <class... Args>
void Say(fmt::format_string<Args...> text, Args&&... args) {
    fmt::print("{}\n", fmt::format(text, std::forward<Args>(args)...));
    std::fflush(stdout);
}

// What the game would show the player.
class Screen : public NetworkScreen {
    void OpenReqMask() override { Say("[wait mask opens]"); }
    void CloseReqMask() override { Say("[wait mask closes]"); }
    void ShowTip(const std::string& text) override { Say("[tip] {}", text); }
    void LogoutGameServer() override { Say("[logout]"); }
};

// But for the notice of a close, which the network system hears itself.
void SayPushes(const engine::Life& owner) {
    for (const Protocol::Service* service : Protocol::Stubs::SERVICES)
        for (const auto& row : service->rows)
            if (const auto push = row.newResponse();
                push->IsNotify() && push->Identity() != Account::NotifyClose::IDENTITY)
                App::Instance->networkSystem->proto()->AddEventListener(
                    push->Identity(), owner,
                    [](const IResponse& push) { Say("{} {}", push.Name(), push.ToString()); });
}

class Client : public engine::Owner {
  public:
    explicit Client(const std::string& address) {
        app_.timeMgr = std::make_shared<TimeMgr>();
        app_.globalDispatcher->Register(EventsDef::ON_NET_ERROR, this, &Client::Fail);
        online_.onFail.Add(GetLife(), [this](const std::string&) {
            fmt::print(stderr, "Is a server running? ./dev server starts one.\n");
            result = 1;
        });
        online_.onDial.Add(GetLife(), [this](bool isReconnection) {
            Say("{}", isReconnection ? "Back again, logging in" : "Connected, logging in");
            if (!isReconnection) SayPushes(GetLife());
        });
        online_.onLogin.Add(GetLife(),
                            [](const auto& answer) { Say("LoginRsp {}", ToJson(answer)); });
        online_.onSnapshot.Add(
            GetLife(), [](const auto& snapshot) { Say("EnterMainViewRsp {}", ToJson(snapshot)); });
        online_.LogIn(address);
    }

    void Update() {
        app_.timeMgr->OnUpdate();
        if (const auto net = app_.networkSystem) net->Update();
    }

    int result = -1;  // still running

  private:
    void Fail(std::string why) {
        fmt::print(stderr, "{}\n", why);
        result = 1;
    }

    App& app_ = engine::SceneObject::Create("App").AddComponent<App>();
    Online online_;
};

int Net(const std::vector<std::string>& arguments) {
    double seconds = 1e9;
    std::vector<std::string> addresses;
    const std::string mistake = dev::ReadOptions(arguments, {{"--seconds", &seconds}}, &addresses);
    if (addresses.empty()) addresses = {"http://127.0.0.1:18700"};
    if (!mistake.empty() || addresses.size() > 1 || !addresses[0].starts_with("http"))
        return fmt::print(stderr, "./dev net [http://ADDRESS] [--seconds N]\n"), 2;
    engine::Engine engine;
    NetworkScreen::Use(&engine.Part<Screen>());
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    Client client(addresses[0]);
    constexpr double FRAME = 1 / 60.0;
    for (double time = 0; time < seconds && client.result < 0; time += FRAME) {
        std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
        engine::Step(FRAME);
        client.Update();
    }
    return std::max(client.result, 0);
}
DEV_COMMAND("net", "[http://ADDRESS] [--seconds N]: logs in to a server and tells what it says",
            Net);

}  // namespace
