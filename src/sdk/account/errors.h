// The errors of account operations. Each kind of operation has its own error type. Errors of one
// type are equal if they have the same code:
//
//   if (error == AccountSdkError::LoginCancelled()) return;
#pragma once

#include <string>
#include <utility>

#include "sdk/core/result_callable.h"

namespace sdk {

template <class Kind>
struct ErrorOf : ServiceError {
    ErrorOf() = default;
    ErrorOf(std::int32_t code, std::string message) : ServiceError{code, std::move(message)} {}
    explicit ErrorOf(const ServiceError& error) : ServiceError(error) {}

    bool operator==(const ErrorOf& other) const { return Code == other.Code; }
};

// Errors of logins, of switching accounts, of unbinding and of fetching the bindings.
struct AccountSdkError : ErrorOf<AccountSdkError> {
    using ErrorOf::ErrorOf;

    static AccountSdkError LoginCancelled() { return {-101, "取消登录"}; }
    static AccountSdkError ProviderAuthCancelled() { return {-1001, "取消登录"}; }
    static AccountSdkError InnerTokenExpired() { return {401, "登录令牌已过期"}; }
    static AccountSdkError SwitchAccountFailed() {
        return {-1200, "切换账号失败，请重新登录目标用户"};
    }
    static AccountSdkError BindCancelled() { return {-3001, "取消绑定"}; }
    static AccountSdkError LoginApiFailed() { return {-3100, "API 登录失败，未知处理结果"}; }
    static AccountSdkError CodeWrong() { return {20002, "验证码错误"}; }
    static AccountSdkError GuestInvalid() { return {32005, "游客账号无效"}; }
    static AccountSdkError PackageNameInvalid() {
        return {31000, "当前应用包名配置不正确，请检查后台与本地配置是否一致"};
    }
};

// Errors of TovikAccountAPI::Login(), for games with their own login pages.
struct LoginApiError : ErrorOf<LoginApiError> {
    using ErrorOf::ErrorOf;

    static LoginApiError AuthCancelled() { return {-1001, "第三方授权被取消"}; }
    static LoginApiError AccessTokenExpired() { return {401, "登录令牌已过期，请重新登录"}; }
    static LoginApiError LimitOrBlocked() { return {-3101, "登录失败，账号被限制或封禁"}; }
};

struct BindAccountSdkError : ErrorOf<BindAccountSdkError> {
    BindAccountSdkError(std::int32_t code, std::string message)
        : ErrorOf(code, std::move(message)) {}
    // Copies only the code and the message, not the TraceID.
    explicit BindAccountSdkError(const ServiceError& error) : ErrorOf(error.Code, error.Message) {}

    static BindAccountSdkError NoContent() { return {9000, "输入内容不能为空"}; }
    static BindAccountSdkError EmailInvalid() { return {9001, "邮箱格式不正确"}; }
    static BindAccountSdkError PhoneNumInvalid() { return {9002, "手机号格式不正确"}; }
    static BindAccountSdkError ActionCodeInvalid() { return {9003, "验证码行为不正确"}; }
    static BindAccountSdkError NoSuchBindInfo() { return {9004, "未能找到绑定信息"}; }
    static BindAccountSdkError NoPassword() { return {9005, "密码不能为空"}; }
};

struct RevokeDeleteAccountError : ErrorOf<RevokeDeleteAccountError> {
    using ErrorOf::ErrorOf;

    // The SDK never reports this error. Games can use it if the player decides not to keep an
    // account that is about to be deleted.
    static RevokeDeleteAccountError RevokeCancelled() {
        return {-1001, "用户取消了撤销账号删除操作"};
    }
};

using SendCodeSdkError = ErrorOf<struct SendCode>;
using VerifyCodeSdkError = ErrorOf<struct VerifyCode>;
using RegisterAccountError = ErrorOf<struct RegisterAccount>;
using RetrieveAccountError = ErrorOf<struct RetrieveAccount>;
using DeleteAccountError = ErrorOf<struct DeleteAccount>;

}  // namespace sdk
