#include "client/online.h"

#include <nlohmann/json.hpp>

#include "core/app.h"
#include "engine/net/http.h"
#include "engine/tasks/log.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "net/messages/text.h"
#include "net/network_system.h"

using engine::Log;

namespace {

constexpr const char* TAG = "Online";

// What the game service says of the player. Throws when that makes no sense.
void Keep(const std::string& answer, App& app) {
    const auto data = nlohmann::json::parse(answer).at("Data");
    data.at("openid").get_to(app.openID);
    data.at("auth_token").get_to(app.loginToken);
    data.at("token").get_to(app.token);
    data.at("fastway").get_to(app.wsUrl);
    data.at("sid").get_to(app.sid);
    data.at("is_new").get_to(app.isNewPlayer);
}

}  // namespace

Online::Online(std::shared_ptr<NetworkScreen> screen) : screen_(std::move(screen)) {}

bool Online::IsLoggedIn() {
    const App& app = *App::Instance;
    return app.networkSystem && app.networkSystem->ProtoLoginStatus(app.sid);
}

void Online::LogIn(const std::string& service) {
    App::Instance->ppsUrl = service;
    App::Instance->deviceId = "dev";
    asking_ = std::make_unique<engine::CancellationSource>();  // an earlier login ends
    engine::Forget(AskService(), "the login", asking_->GetLife());
}

engine::Task<> Online::AskService() {
    App& app = *App::Instance;
    const nlohmann::json body = {{"auth_code", app.accountCode},
                                 {"channel", "dev"},
                                 {"debug", false},
                                 {"device_id", app.deviceId},
                                 {"tovik", false}};
    const engine::HttpRequest request{.url = app.ppsUrl + "/quendar/login",
                                      .method = "POST",
                                      .headers = {{"Content-Type", "application/json"}},
                                      .body = body.dump()};
    const engine::HttpResponse response = co_await engine::SendHttp(request, asking_->GetLife());
    if (!response) co_return Fail(response.error);
    try {
        Keep(response.body, app);
    } catch (const nlohmann::json::exception&) {
        co_return Fail("The login's answer makes no sense.");
    }
    Connect();
}

void Online::Fail(const std::string& why) {
    Log::Warning(TAG, "{}", why);
    onFail.Call(why);
}

void Online::Connect() {
    App& app = *App::Instance;
    app.networkSystem = std::make_shared<NetworkSystem>(300, 300, 3, screen_);
    // The network outlives this object.
    app.networkSystem->Connect(app.wsUrl, [self = engine::Ref(this)] {
        App::Instance->networkSystem->Dail(App::Instance->sid, [self](bool isReconnection) {
            if (self) self->EnterServer(isReconnection);
        });
    });
}

void Online::EnterServer(bool isReconnection) {
    onDial.Call(isReconnection);
    const App& app = *App::Instance;
    Protocol::Proto& server = *app.networkSystem->proto();
    // One that still waits is sent again by itself.
    if (server.IsInOnceEvent(Account::LoginReq::IDENTITY)) return;
    server.Account().Login(
        app.loginToken, app.deviceId, "", !isReconnection, GetLife(),
        [this, isReconnection, &server](const Account::LoginRsp& answer) {
            App::Instance->networkSystem->UpdateProtoLoginStatus(server.RemoteId(), true);
            onLogin.Call(answer);
            if (answer.code() != Code{})
                return Log::Warning(TAG, "The game server refuses the login: {}",
                                    ToString(answer.code()));
            if (isReconnection) return;
            server.Player().EnterMainView(
                GetLife(),
                [this](const Player::EnterMainViewRsp& snapshot) { onSnapshot.Call(snapshot); });
        });
}
