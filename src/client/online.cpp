/*
 * Runs a login as a chain: LogIn() starts AskService(), which stores the game service's answer in
 * the App, Connect() opens the link with it, and EnterServer() sends the login request.
 * OnLoginAnswer() ends the chain or hands a refused login after a reconnection to TryAgain(),
 * which returns to AskService() after a delay. LogIn() has to come first, because the later steps
 * use asking_. Calling it again replaces asking_, which ends a pending delay or request.
 */
#include "client/online.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/app.h"
#include "data/login_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/net/http.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "net/messages/text.h"
#include "net/network_system.h"

using engine::Log;

namespace {

constexpr const char* TAG = "Online";
constexpr int FIRST_DELAY = 1000, LONGEST_DELAY = 30'000;  // milliseconds before the next try

// What the game service says of the player. Throws when that makes no sense.
void Keep(const std::string& answer, App& app) {
    // at() throws for a missing field and get_to() for a wrong type. Both errors derive from
    // nlohmann::json::exception, which AskService() catches to try again.
    const auto data = nlohmann::json::parse(answer).at("Data");
    data.at("openid").get_to(app.openID);
    data.at("auth_token").get_to(app.loginToken);
    data.at("token").get_to(app.token);
    data.at("fastway").get_to(app.wsUrl);
    data.at("sid").get_to(app.sid);
    data.at("is_new").get_to(app.isNewPlayer);
}

}  // namespace

bool Online::IsLoggedIn() {
    const App& app = *App::Instance;
    return app.networkSystem && app.networkSystem->ProtoLoginStatus(app.sid);
}

void Online::LogIn(const std::string& service) {
    App::Instance->ppsUrl = service;
    App::Instance->deviceId = "dev";
    asking_ = std::make_unique<engine::CancellationSource>();  // an earlier login ends
    failures_ = 0;
    engine::Forget(AskService(0), "the login", asking_->GetLife());
}

engine::Task<> Online::AskService(int delay) {
    if (delay > 0) co_await engine::Delay(delay, engine::TimeKind::Unscaled);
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
    if (!response) co_return TryAgain(response.error);
    try {
        Keep(response.body, app);
    } catch (const nlohmann::json::exception&) {
        co_return TryAgain("The login's answer makes no sense.");
    }
    Connect();
}

void Online::TryAgain(const std::string& why) {
    Log::Warning(TAG, "{}", why);
    // Taken before the signal, because a listener may call LogIn() and replace asking_. With the
    // new life, the check below would pass and a second chain would run beside the new one.
    const engine::Life life = asking_->GetLife();
    onFail.Call(why);
    if (life.Ended()) return;  // whoever heard it has begun another login, or wants none
    // The delay doubles with each failure: 1000, 2000, 4000, 8000, 16000, then 30000 instead of
    // 32000. The limit of 8 keeps the shift from overflowing after many failures.
    const int delay = std::min(FIRST_DELAY << std::min(failures_++, 8), LONGEST_DELAY);
    engine::Forget(AskService(delay), "the login", life);
}

void Online::Connect() {
    App& app = *App::Instance;
    if (app.networkSystem) app.networkSystem->Dispose();
    engine::KeepForThisFrame(
        std::exchange(app.networkSystem, std::make_shared<NetworkSystem>(300, 300, 3)));
    // The network outlives this object.
    app.networkSystem->Connect(app.wsUrl, [self = engine::Ref(this)] {
        // Goes through the App instead of capturing the network system, since a shared pointer in
        // its own callback would keep it alive.
        App::Instance->networkSystem->Dail(App::Instance->sid, [self](bool isReconnection) {
            if (self) self->EnterServer(isReconnection);
        });
    });
}

void Online::EnterServer(bool isReconnection) {
    onDial.Call(isReconnection);
    // One that still waits is sent again by itself.
    if (App::Instance->networkSystem->proto()->IsInOnceEvent(Account::LoginReq::IDENTITY)) return;
    PlayerDatas::GetInstance().loginData->LoginToServe(
        isReconnection,
        [self = engine::Ref(this), isReconnection](const Account::LoginRsp& answer) {
            if (self) self->OnLoginAnswer(answer, isReconnection);
        });
}

// The player's data have told him already when his first login was refused.
void Online::OnLoginAnswer(const Account::LoginRsp& answer, bool isReconnection) {
    const std::shared_ptr<NetworkSystem> network = App::Instance->networkSystem;
    const bool isIn = answer.code() == Code{};
    // Set before onLogin, so that listeners already find IsLoggedIn() true.
    if (isIn) network->UpdateProtoLoginStatus(App::Instance->sid, true);
    const engine::Life life = GetLife();
    onLogin.Call(answer);
    // A listener may have destroyed this object or caused a new connection. In both cases this
    // answer no longer counts, and members must not be touched.
    if (life.Ended() || network != App::Instance->networkSystem) return;
    if (isIn) {
        // Reset here and not after the game service's answer, so repeated refusals by the game
        // server still lengthen the delay.
        failures_ = 0;
        if (App::Instance->isMaintenance) PlayerDatas::GetInstance().userData->LatestBulletin();
        return;
    }
    const std::string why = "The game server refuses the login: " + ToString(answer.code());
    // Trying again starts at the game service, which gives new tokens and a new address. A ban or
    // a refused first login ends the chain here.
    if (isReconnection && answer.code() != CommonProtocol::Commonerror::BAN_LOGIN)
        return TryAgain(why);
    Log::Warning(TAG, "{}", why);
}
