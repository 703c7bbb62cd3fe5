/*
 * Sends the login request and applies the response to the game's state. LoginToServe() passes a
 * first login to OnLogin(), which either reports a refusal as an event or stores the player's ID
 * and server time and then starts the data modules.
 */
#include "data/login_data.h"

#include "analytics/tovik_db_sdk.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "engine/ui/text.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "net/messages/json.h"

void LoginData::LoginToServe(bool isReconn,
                             std::function<void(const Account::LoginRsp&)> callBack) {
    const App& app = *App::Instance;
    AskQuietly(Server().Account().Login(app.loginToken, app.deviceId, "", !isReconn),
               [this, isReconn, callBack](const Account::LoginRsp& response) {
                   // Runs before the callback, which can therefore rely on the player's ID after a
                   // successful first login. After a reconnection, a refusal reaches only the
                   // callback.
                   if (!isReconn) OnLogin(response);
                   if (callBack) callBack(response);
               });
}

void LoginData::OnLogin(const Account::LoginRsp& response) {
    const App& app = *App::Instance;
    if (response.code() == CommonProtocol::Commonerror::BAN_LOGIN)
        return app.globalDispatcher->Dispatch(EventsDef::ON_ACCOUNT_BAN, "您的账号已被封禁");
    // The zero value of the code means success. A ban is tested earlier because it would also
    // match here.
    if (response.code() != Code{})
        return app.globalDispatcher->Dispatch(EventsDef::ON_NET_ERROR, "服务器登录失败");
    engine::Log::Info("Login", "{}", ToJson(response));
    PlayerDatas& datas = Datas();
    datas.userData->pid = response.pid();
    if (app.useInfo)
        if (auto* const label = app.useInfo->Get<engine::Text>())
            label->text = fmt::format("ID: {} | Ver: {}", response.pid(), app.bundleNumber);
    analytics::TovikDBSDK::SetUserId(std::to_string(response.pid()));
    // The time and the player's ID are set before the modules start, so that they find both.
    datas.UpdateServerTime(response.servertime());
    datas.OnLogin();
}
