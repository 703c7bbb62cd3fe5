#include "sdk/account/tovik_account.h"

#include <stdexcept>

#include "sdk/account/account_service.h"
#include "sdk/account/log.h"
#include "sdk/account/native_bridge.h"
#include "sdk/account/send_and_log.h"
#include "sdk/core/crypto_helper.h"

namespace sdk {

AccountService& TovikAccount::Manager() {
    if (!ModuleRegister::Service().SetupDone())
        throw std::logic_error("[TovikAccount] 请先调用核心模块初始化方法");
    return AccountService::Instance();
}

void TovikAccount::Login(LoginCallable callable) {
    Manager().Logins.Login(std::move(callable));
}
void TovikAccount::Logout() {
    Manager().Logout();
}
const TovikAccountAPI& TovikAccount::API() {
    static constexpr TovikAccountAPI api;
    return api;
}
AccountSettings& TovikAccount::Settings() {
    return AccountService::Instance().Manager.Settings;
}
void TovikAccount::FetchBindInfo(BindStatusCallable callable) {
    Manager().Binding.FetchBindInfo(std::move(callable));
}
void TovikAccount::OpenWechatMiniGame(const IMiniGameConfig& config) {
    Manager();
    NativeBridge::Instance().TryOpenMiniGame(config);
}
bool TovikAccount::DebugLog() {
    return AccountLog().Enable();
}
void TovikAccount::SetDebugLog(bool enable) {
    AccountLog().SetEnable(enable);
}

void TovikAccountAPI::Login(const ILoginApiClass& api, LoginApiCallable callable) const {
    TovikAccount::Manager().Logins.Login(api, std::move(callable));
}

void TovikAccountAPI::RegisterAccount(const std::string& account, const std::string& password,
                                      const std::string& code, RegisterCallable callable) const {
    TovikAccount::Manager();
    SendAndLog(std::move(callable), "注册",
               PostRegisterAccountRequest({account, CryptoHelper::ComputeMD5Hash(password), code}));
}

void TovikAccountAPI::RetrieveAccount(const std::string& account, const std::string& newPassword,
                                      const std::string& code, RetrieveCallable callable) const {
    TovikAccount::Manager();
    SendAndLog(std::move(callable), "密码重置",
               PostRetrievePasswordRequest({account, code, Number(CurrentCodeCategory()),
                                            CryptoHelper::ComputeMD5Hash(newPassword)}));
}

void TovikAccountAPI::SendSmsCode(const std::string& account, CodeAction action,
                                  SendCodeCallable callable) const {
    TovikAccount::Manager();
    if (account.empty()) return callable.InvokeFailure({-1, "账号不能为空"});
    SendCode(account, CurrentCodeCategory(), action, std::move(callable));
}

void TovikAccountAPI::SendSmsCode(const std::string& account, SendCodeType type,
                                  SendCodeCallable callable) const {
    TovikAccount::Manager();
    if (type == SendCodeType::DeleteAccount) return SendCode(type, std::move(callable));
    SendCode(account, type, std::move(callable));
}

void TovikAccountAPI::Bind(const std::string& account, const std::string& password,
                           const std::string& code, BindCallable callable) const {
    TovikAccount::Manager().Binding.BindEmailOrPhone(account, password, code, std::move(callable));
}
void TovikAccountAPI::Bind(AccountProviders provider, BindCallable callable) const {
    TovikAccount::Manager().Binding.BindProvider(provider, std::move(callable));
}

void TovikAccountAPI::ChangeBindVerify(const std::string& account, const std::string& code,
                                       VerifyCodeCallable callable) const {
    TovikAccount::Manager();
    VerifyCode(account, code, SendCodeType::VerifyAccount, std::move(callable));
}
void TovikAccountAPI::UnbindVerify(const std::string& account, const std::string& code,
                                   VerifyCodeCallable callable) const {
    TovikAccount::Manager();
    VerifyCode(account, code, SendCodeType::VerifyCurrentAccount, std::move(callable));
}
void TovikAccountAPI::Unbind(AccountProviders provider, UnbindCallable callable) const {
    TovikAccount::Manager().Binding.UnBindProvider(provider, std::move(callable));
}

void TovikAccountAPI::DeleteAccount(const std::string& code, DeleteAccountCallable callable) const {
    TovikAccount::Manager().DeleteAccount(code, std::move(callable));
}
void TovikAccountAPI::RevokeDeleteAccount(RevokeDeleteAccountCallable callable) const {
    TovikAccount::Manager();
    SendAndLog(std::move(callable), "撤销删除账号", PostRevokeDeleteAccountRequest());
}

}  // namespace sdk
