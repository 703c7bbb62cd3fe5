#include "client/account_dialogs.h"

#include "client/after_match.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "core/utils/input_utils.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "engine/device/application.h"
#include "login/isdk.h"
#include "login/login_helper.h"
#include "net/network_system.h"
#include "sdk/account/account_ui.h"
#include "ui/panels/messages.h"

namespace {

void Restart() {
    SDKManager::SDK().Restart();
}

// Shows a dialog after which the player has to log in again. First closes the connection: if the
// player has logged in on another device, a reconnection would log out that device. Also closes
// everything that could cover the dialog or block input.
template <class... Args>
void ShowLoginDialog(Args&&... args) {
    if (const auto network = App::Instance->networkSystem) network->Dispose();
    UINetReqMask::Close();
    sdk::AccountUI::Current().CloseUserCenter();
    Datas().adData->CloseAd();
    InputUtils::Reset();
    UIPopupTip::ShowTips(std::forward<Args>(args)...);
}

bool IsLoggedIn() {
    const auto network = App::Instance->networkSystem;
    return network && network->ProtoLoginStatus(App::Instance->sid);
}

}  // namespace

AccountDialogs::AccountDialogs() {
    AfterMatch::OnMatchStart().Add(GetLife(), [this] { OnMatchStart(); });
}

void AccountDialogs::Listen(EventDispatcher& events) {
    connectionError_.clear();
    events.Register(EventsDef::ON_NET_ERROR, this, &AccountDialogs::OnNetError);
    events.Register(EventsDef::ON_ACCOUNT_BAN, this, &AccountDialogs::OnAccountBan);
    events.Register(EventsDef::ON_ACCOUNT_OTHER_LOGIN, this, &AccountDialogs::OnAccountOtherLogin);
}

// Shows a message about a lost connection. During a match, waits until the match is over. Then
// shows the message only if there is still no connection and the player has not logged out.
void AccountDialogs::OnNetError(std::string text) {
    if (AfterMatch::IsPlaying())
        return AfterMatch::Do("connection", [this, text = std::move(text)] {
            if (!IsLoggedIn() && !App::Instance->wsUrl.empty()) OnNetError(text);
        });
    connectionError_ = std::move(text);
    ShowLoginDialog("网络问题", connectionError_, Restart, Restart);
}

// Closes the message about a lost connection, because a match needs no connection. If it is still
// loading, it does not open. Reconnects during the match. If this fails, the message appears again
// after the match.
void AccountDialogs::OnMatchStart() {
    if (connectionError_.empty()) return;
    UIPopupTip::Close();
    if (const auto network = App::Instance->networkSystem) {
        network->UpdateProtoLoginStatus(App::Instance->sid, false);
        network->Connect(App::Instance->wsUrl, {});
    }
    OnNetError(std::exchange(connectionError_, {}));
}

void AccountDialogs::OnAccountBan(std::string text) {
    ShowLoginDialog("账号封禁", std::move(text), engine::Application::Quit, nullptr, false, "退出");
}

void AccountDialogs::OnAccountOtherLogin(std::string text) {
    ShowLoginDialog("提示", std::move(text), LoginHelper::Logout, nullptr, false, "重新登录");
}
