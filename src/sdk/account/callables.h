// The callbacks for the result of an account operation, such as a login or a binding:
//
//   TovikAccount::Login(
//       {.Owner = GetLife(),
//        .OnSuccess = [this](const AccessToken& token, const UserProfile&) { Enter(token.Value); },
//        .OnFailure = [this](const AccountSdkError& error) { Show(error.Message); }});
//
// OnSuccess or OnFailure is called once. Neither is called after the owner has ended, or if the
// operation is ignored because another login or binding is still running.
#pragma once

#include <functional>

#include "engine/tasks/life.h"
#include "sdk/account/errors.h"

namespace sdk {

struct AccessToken;
struct UserProfile;
class BindStatus;

template <class Error, class... Result>
struct Callable {
    engine::Life Owner = {};
    std::function<void(const Result&...)> OnSuccess = nullptr;
    std::function<void(const Error&)> OnFailure = nullptr;

    void InvokeSuccess(const Result&... result) const {
        if (OnSuccess && !Owner.Ended()) OnSuccess(result...);
    }
    void InvokeFailure(const ServiceError& error) const {
        if (OnFailure && !Owner.Ended()) OnFailure(Error(error));
    }

    // Returns the same callbacks for an operation that has another error type. Errors are converted
    // to the type of this object.
    template <class Other>
    Callable<Other, Result...> Wrapped() const {
        return {Owner, OnSuccess, [*this](const Other& error) { InvokeFailure(error); }};
    }
};

using LoginCallable = Callable<AccountSdkError, AccessToken, UserProfile>;
using LoginApiCallable = Callable<LoginApiError, AccessToken, UserProfile>;
using SwitchCallable = Callable<AccountSdkError, AccessToken>;
using UpdateProfileCallable = Callable<AccountSdkError>;
using BindCallable = Callable<BindAccountSdkError, UserProfile, bool /*isGuestToUser*/>;
using BindStatusCallable = Callable<AccountSdkError, BindStatus>;
using UnbindCallable = Callable<AccountSdkError>;
using SendCodeCallable = Callable<SendCodeSdkError>;
using VerifyCodeCallable = Callable<VerifyCodeSdkError>;
using RegisterCallable = Callable<RegisterAccountError>;
using RetrieveCallable = Callable<RetrieveAccountError>;
using DeleteAccountCallable = Callable<DeleteAccountError, std::int64_t /*deadline*/>;
using RevokeDeleteAccountCallable = Callable<RevokeDeleteAccountError>;

}  // namespace sdk
