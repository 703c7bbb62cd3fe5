// The part of LoginService for the last step of a login, in which the account service decides
// whether the account may play. Also switches between saved accounts.
#include "engine/text/text_pattern.h"
#include "sdk/account/inner_analysis.h"
#include "sdk/account/log.h"
#include "sdk/account/login_service.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

std::string BanText(const UserProfile& profile) {
    if (profile.UnblockedAt == -1) return Localized("account.page.block.forever");
    return engine::FillPattern(Localized("account.page.block.hours"), {profile.BanDate()});
}

std::string CooldownText(const LoginLimitStatus& status) {
    if (!status.RetMessage.empty()) return status.RetMessage;
    return engine::FillPattern(Localized("message.account.delete.tips.afterlogin"),
                               {status.Account, status.StartDate(), status.DeadlineDate()});
}

// Asks the game whether to continue the login to an account that is about to be deleted. Returns
// false if the game destroys both callbacks without calling them.
engine::Task<bool> AskGameToContinue(RevokeDeleteAccountDelegate ask) {
    engine::Task<bool> decision;
    {
        const engine::CompletionSource<bool> source;
        decision = source.Wait();
        ask([source] { source.SetResult(true); }, [source] { source.SetResult(false); });
    }
    try {
        co_return co_await decision;
    } catch (const engine::Cancelled&) {
        co_return false;
    }
}

// Asks the account service whether an account may play. Called before the player switches to this
// account.
engine::Task<Reply<LoginLimitStatus>> VerifyLimit(const InnerToken& token) {
    auto request = PostVerifyOtherLimitRequest({false});
    request.Headers.emplace_back("Authorization", "Bearer " + token.Value);
    co_return co_await SendAsync(request);
}

}  // namespace

engine::Task<> LoginService::VerifyInnerTokenFlow(bool quick) {
    NotificationCenter::Default().Post(AccountNotifications::WillVerifyLimit);
    const auto request = PostVerifyLimitRequest({quick});
    const Reply<LoginLimitStatus> status = co_await WithIndicator(SendAsync(request));
    if (status) {
        if (login_->isHeadless) co_return co_await ReturnLimitStatus(*status);
        if (!quick) InnerAnalysis::ReportLimitStatus(*status);
        co_return ShowLimitStatus(*status);
    }
    if (status.error.Code != AccountSdkError::InnerTokenExpired().Code)
        co_return FailAttempt(status.error);
    if (login_->hasPages)
        InnerAnalysis::ReportButtonClickResClear(status.error.Code, status.error.Message);
    // The token has expired, so the player must log in again. Open the SDK's login pages for this,
    // even if the game has its own.
    login_->isHeadless = false;
    login_->hasExpired = true;
    AccountUI::Current().Toast(Localized("account.message.account.expired"), ToastStyle::Fail);
    ShowPage({UILoginPageState::LoginSelectPage}, status.error);
}

void LoginService::ShowLimitStatus(const LoginLimitStatus& status) {
    const LoginApiError limited = LoginApiError::LimitOrBlocked();
    switch (status.Status()) {
        case VerifyLimitType::Success:
            return Succeed(status);
        case VerifyLimitType::AllowFailed:
            return ShowPage(
                {UILoginPageState::LoginLimitPage, "当前账号已被限制登录，请联系客服处理"},
                limited);
        case VerifyLimitType::AccountInCooldownFailed:
            return ShowPage({UILoginPageState::CoolDownTipsPage, CooldownText(status)}, limited);
        case VerifyLimitType::AccountBannedFailed:
            return ShowPage({UILoginPageState::LoginLimitPage, BanText(status)}, limited);
        default:
            break;
    }
    AccountUI::Current().Toast(
        fmt::format("[retCode:{}] 登录失败，未知的处理类型结果", status.StatusCode),
        ToastStyle::Fail);
    NotificationCenter::Default().Post(AccountNotifications::InnerLoginFailure);
    if (!login_->hasPages) Fail(AccountSdkError::LoginApiFailed());
}

engine::Task<> LoginService::ReturnLimitStatus(LoginLimitStatus status) {
    switch (status.Status()) {
        case VerifyLimitType::Success:
            co_return Succeed(status);
        case VerifyLimitType::Failed:
            co_return Fail(AccountSdkError::LoginApiFailed());
        case VerifyLimitType::AccountInCooldownFailed:
            if (login_->onCooldown) {
                const bool isContinued = co_await AskGameToContinue(login_->onCooldown);
                if (isContinued) co_return co_await VerifyInnerTokenFlow(false);
                AccountLog().Warning("当前账号在注销冷静期内，用户选择中断登录流程");
            }
            break;
        default:
            break;
    }
    Fail(LoginApiError::LimitOrBlocked());
}

void LoginService::SwitchAccount(const std::string& uid, SwitchCallable callable) {
    const std::optional<LoginRecord> record = accounts_.Records.FindUser(uid);
    if (!record) {
        AccountLog().Warning("没有找到 uid = {} 的登录记录", uid);
        return callable.InvokeFailure({-1, "没有找到目标登录记录"});
    }
    if (IsBusy()) {
        AccountLog().Warning("已有登录或切换账号正在进行中，请等待完成。");
        return callable.InvokeFailure({-100, "已有登录或切换账号正在进行中"});
    }
    switch_ = std::make_unique<AccountSwitch>();
    switch_->callable = std::move(callable);
    engine::Detach(Switch(record->Token), "a switch of accounts", switch_->GetLife());
}

engine::Task<> LoginService::Switch(InnerToken token) {
    NotificationCenter::Default().Post(AccountNotifications::WillVerifyLimit);
    Reply<LoginLimitStatus> status = co_await VerifyLimit(token);
    if (!status && status.error.Code == AccountSdkError::InnerTokenExpired().Code) {
        const Reply<InnerToken> refreshed = co_await accounts_.RefreshToken(token);
        if (refreshed) {
            token = *refreshed;
            status = co_await VerifyLimit(token);
        } else {
            status.error = refreshed.error;
        }
    }
    if (status && status->Status() != VerifyLimitType::Success)
        status = {.error = AccountSdkError::SwitchAccountFailed()};
    const std::unique_ptr<AccountSwitch> ended = std::move(switch_);
    if (!status) {
        AccountLog().Warning("切换目标账号失败: {} - {}", status.error.Code, status.error.Message);
        co_return ended->callable.InvokeFailure(status.error);
    }
    AccountLog().Info("切换目标账号成功");
    accounts_.SetCurrent(token, *status);
    ended->callable.InvokeSuccess(status->OAuth2Token());
}

}  // namespace sdk
