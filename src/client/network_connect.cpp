// Connects to the game server and logs the player in there (init_steps.h).
#include <fmt/format.h>

#include "client/init_steps.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "data/login_data.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "net/messages/json.h"
#include "net/network_screen.h"
#include "net/network_system.h"

namespace {

// Shows why the game server has rejected the login after a reconnection. For the first login,
// LoginData shows the reason.
void OnLoginRejected(Code code, bool isReconnection) {
    engine::Log::Warning("Online", "The game server rejected the login: {}", ToString(code));
    if (!isReconnection) return;
    EventDispatcher& events = Events();
    if (code == CommonProtocol::Commonerror::BAN_LOGIN)
        return events.Dispatch(EventsDef::ON_ACCOUNT_BAN, "您的账号已被封禁");
    events.Dispatch(EventsDef::ON_NET_ERROR, "服务器登录失败");
}

void SendLogin(const std::shared_ptr<NetworkSystem>& network, bool isReconnection) {
    // If a login request has no response yet, the network system itself sends it again, so no
    // second request is needed.
    if (network->proto()->IsInOnceEvent(Account::LoginReq::IDENTITY)) return;
    Datas().loginData->LoginToServe(isReconnection,
                                    [isReconnection](const Account::LoginRsp& response) {
                                        const App& app = *App::Instance;
                                        if (response.code() != Code{})
                                            return OnLoginRejected(response.code(), isReconnection);
                                        app.networkSystem->UpdateProtoLoginStatus(app.sid, true);
                                        if (app.isMaintenance)
                                            NetworkScreen::Current().LatestBulletin();
                                    });
}

}  // namespace

void NetworkConnect() {
    App& app = *App::Instance;
    if (app.networkSystem) app.networkSystem->Dispose();
    const auto network = std::make_shared<NetworkSystem>(300, 300, 3);
    engine::KeepForThisFrame(std::exchange(app.networkSystem, network));
    // The network system stores these callbacks. A shared pointer in them would keep it alive
    // forever.
    const std::weak_ptr<NetworkSystem> self = network;
    network->Connect(app.wsUrl, [self, sid = app.sid] {
        if (const auto network = self.lock())
            network->Dail(sid, [self](bool isReconnection) {
                if (const auto network = self.lock()) SendLogin(network, isReconnection);
            });
    });
}
