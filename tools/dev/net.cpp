#include <fmt/format.h>

#include <chrono>
#include <nlohmann/json.hpp>
#include <thread>

#include "command.h"
#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "engine/engine.h"
#include "engine/net/http.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "net/messages/text.h"
#include "net/network_system.h"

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

class Client : public engine::Owner {
  public:
    explicit Client(std::string address) : address_(std::move(address)) {
        app_.timeMgr = std::make_shared<TimeMgr>();
        app_.globalDispatcher->Register(EventsDef::ON_NET_ERROR, this, &Client::OnNetError);
    }

    engine::Task<> Run() {
        engine::HttpRequest request{.url = address_ + "/quendar/login",
                                    .method = "POST",
                                    .headers = {{"Content-Type", "application/json"}},
                                    .body = R"({"auth_code":"","channel":"dev","debug":false,)"
                                            R"("device_id":"dev","tovik":false})"};
        const engine::HttpResponse response = co_await engine::SendHttp(request, GetLife());
        if (!response) co_return Fail(response.error);
        const auto answer = nlohmann::json::parse(response.body, nullptr, false);
        if (!answer.contains("Data")) co_return Fail("The login's answer makes no sense.");
        const auto& data = answer["Data"];
        token_ = data.value("auth_token", "");
        sid_ = data.value("sid", 0u);
        net_ = std::make_shared<NetworkSystem>(300, 300, 3, std::make_shared<Screen>());
        app_.networkSystem = net_;
        net_->Connect(data.value("fastway", ""), [this] {
            net_->Dail(sid_, [this](bool isReconnection) { Login(isReconnection); });
            HearPushes();
        });
    }
    void Update() {
        app_.timeMgr->OnUpdate();
        if (net_) net_->Update();
    }

    int result = -1;  // still running

  private:
    void Fail(const std::string& why) {
        fmt::print(stderr, "{}\n", why);
        result = 1;
    }
    void OnNetError(std::string text) { Fail(text); }

    void Login(bool isReconnection) {
        Say("{}", isReconnection ? "Back again, logging in" : "Connected, logging in");
        net_->proto()->Account().Login(token_, "dev", "", !isReconnection, GetLife(),
                                       [this, isReconnection](const Account::LoginRsp& answer) {
                                           net_->UpdateProtoLoginStatus(sid_, true);
                                           Say("LoginRsp {}", ToJson(answer));
                                           if (!isReconnection) FetchSnapshot();
                                       });
    }
    void FetchSnapshot() {
        net_->proto()->Player().EnterMainView(GetLife(),
                                              [](const Player::EnterMainViewRsp& snapshot) {
                                                  Say("EnterMainViewRsp {}", ToJson(snapshot));
                                              });
    }
    // But for the notice of a close, which the network system hears itself.
    void HearPushes() {
        for (const Protocol::Service* service : Protocol::Stubs::SERVICES)
            for (const auto& row : service->rows)
                if (const auto push = row.newResponse();
                    push->IsNotify() && push->Identity() != Account::NotifyClose::IDENTITY)
                    net_->proto()->AddEventListener(
                        push->Identity(), GetLife(),
                        [](const IResponse& push) { Say("{} {}", push.Name(), push.ToString()); });
    }

    App& app_ = engine::SceneObject::Create("App").AddComponent<App>();
    std::shared_ptr<NetworkSystem> net_;
    std::string address_, token_;
    std::uint32_t sid_ = 0;
};

int Net(const std::vector<std::string>& arguments) {
    double seconds = 1e9;
    std::string address = "http://127.0.0.1:18700";
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        if (arguments[i] == "--seconds" && i + 1 < arguments.size())
            seconds = std::atof(arguments[++i].c_str());
        else if (arguments[i].starts_with("http"))
            address = arguments[i];
        else
            return fmt::print(stderr, "./dev net [http://ADDRESS] [--seconds N]\n"), 2;
    }
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    Client client(address);
    engine::Forget(client.Run(), "the client", client.GetLife());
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
