#include "client/account_dialogs.h"

#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "core/utils/input_utils.h"
#include "engine/device/application.h"
#include "login/isdk.h"
#include "login/login_helper.h"
#include "ui/panels/lobby.h"

namespace {

void Restart() {
    SDKManager::SDK().Restart();
}

// He has to be able to answer, whatever blocks his fingers: it may wait for the lost server.
template <class... Args>
void Ask(Args&&... args) {
    InputUtils::Reset();
    UIPopupTip::ShowTips(std::forward<Args>(args)...);
}

}  // namespace

void AccountDialogs::Listen(EventDispatcher& events) {
    events.Register(EventsDef::ON_NET_ERROR, this, &AccountDialogs::OnNetError);
    events.Register(EventsDef::ON_ACCOUNT_BAN, this, &AccountDialogs::OnAccountBan);
    events.Register(EventsDef::ON_ACCOUNT_OTHER_LOGIN, this, &AccountDialogs::OnAccountOtherLogin);
}

void AccountDialogs::OnNetError(std::string text) {
    Ask("网络问题", std::move(text), Restart, Restart);
}

void AccountDialogs::OnAccountBan(std::string text) {
    Ask("账号封禁", std::move(text), engine::Application::Quit, nullptr, false, "退出");
}

void AccountDialogs::OnAccountOtherLogin(std::string text) {
    Ask("提示", std::move(text), LoginHelper::Logout, nullptr, false, "重新登录");
}
