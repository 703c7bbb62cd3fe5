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
               [this, isReconn, callBack](const Account::LoginRsp& answer) {
                   if (!isReconn) OnLogin(answer);
                   if (callBack) callBack(answer);
               });
}

void LoginData::OnLogin(const Account::LoginRsp& answer) {
    const App& app = *App::Instance;
    if (answer.code() == CommonProtocol::Commonerror::BAN_LOGIN)
        return app.globalDispatcher->Dispatch(EventsDef::ON_ACCOUNT_BAN, "您的账号已被封禁");
    if (answer.code() != Code{})
        return app.globalDispatcher->Dispatch(EventsDef::ON_NET_ERROR, "服务器登录失败");
    engine::Log::Info("Login", "{}", ToJson(answer));
    PlayerDatas& datas = Datas();
    datas.userData->pid = answer.pid();
    if (app.useInfo)
        if (auto* const label = app.useInfo->Get<engine::Text>())
            label->text = fmt::format("ID: {} | Ver: {}", answer.pid(), app.bundleNumber);
    analytics::TovikDBSDK::SetUserId(std::to_string(answer.pid()));
    datas.UpdateServerTime(answer.servertime());
    datas.OnLogin();
}
