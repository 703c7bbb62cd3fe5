/*
 * Translates the purpose that the game names into the action and category numbers of the account
 * service, then sends the request. The region decides both the category and the format that a
 * number must have. Input errors go to the callable at once, without a request.
 */
#include "sdk/account/codes.h"

#include "sdk/account/send_and_log.h"
#include "sdk/core/string_utils.h"

namespace sdk {
namespace {

// Picks the action by region and, for a binding overseas, by player. BindAccount gives
// ConfirmPhone (13) on the mainland; overseas it gives GuestBindEmail (16) for a guest and
// ConfirmEmail (15) otherwise, also if nobody is logged in.
std::optional<CodeAction> ActionFor(SendCodeType type) {
    switch (type) {
        case SendCodeType::BindAccount: {
            if (IsMainland()) return CodeAction::ConfirmPhone;
            const auto profile = ModuleRegister::Find<IRegisterAccountService>()->Profile();
            return profile && profile->IsGuest ? CodeAction::GuestBindEmail
                                               : CodeAction::ConfirmEmail;
        }
        case SendCodeType::VerifyAccount:
            return IsMainland() ? CodeAction::ChangePhone : CodeAction::BindEmail;
        case SendCodeType::VerifyCurrentAccount:
            return IsMainland() ? CodeAction::ConfirmCurrentPhone : CodeAction::ConfirmCurrentEmail;
        case SendCodeType::DeleteAccount:
            return CodeAction::DeleteAccount;
    }
    // Reached if the game passes a number that is not in the enum. Callers must check for the
    // empty result.
    return {};
}

}  // namespace

bool IsMainland() {
    // Every target other than Mainland counts as overseas.
    return ModuleRegister::Find<IRegisterConfiguration>()->Base().Target == ServiceTarget::Mainland;
}

CodeCategory CurrentCodeCategory() {
    return IsMainland() ? CodeCategory::Phone : CodeCategory::Email;
}

std::optional<BindAccountSdkError> CheckAccount(const std::string& number) {
    // Tested first, so that an empty field gets its own error rather than one about the format.
    if (number.empty()) return BindAccountSdkError::NoContent();
    if (IsMainland() && !TovikStringUtils::IsMatchPhone(number))
        return BindAccountSdkError::PhoneNumInvalid();
    if (!IsMainland() && !TovikStringUtils::IsMatchEmail(number))
        return BindAccountSdkError::EmailInvalid();
    return {};
}

void SendCode(const std::string& number, SendCodeType type, SendCodeCallable callable) {
    if (const auto error = CheckAccount(number)) return callable.InvokeFailure(*error);
    const std::optional<CodeAction> action = ActionFor(type);
    if (!action) return callable.InvokeFailure(BindAccountSdkError::ActionCodeInvalid());
    SendCode(number, CurrentCodeCategory(), *action, std::move(callable));
}

void SendCode(SendCodeType type, SendCodeCallable callable) {
    const std::optional<CodeAction> action = ActionFor(type);
    if (!action) return callable.InvokeFailure(BindAccountSdkError::ActionCodeInvalid());
    // Skips CheckAccount(), which would reject the empty number that stands for the player's own.
    SendCode("", CurrentCodeCategory(), *action, std::move(callable));
}

// Does not check the format of the number; callers that need this call CheckAccount() first.
// ConfirmPhone by phone, for example, is sent as action 13 and category 1.
void SendCode(const std::string& number, CodeCategory category, CodeAction action,
              SendCodeCallable callable) {
    SendAndLog(std::move(callable), "发送验证码",
               PostSendSmsCodeRequest({number, Number(action), Number(category)}));
}

void VerifyCode(const std::string& number, const std::string& code, SendCodeType type,
                VerifyCodeCallable callable) {
    if (code.empty()) return callable.InvokeFailure(BindAccountSdkError::NoContent());
    if (const auto error = CheckAccount(number)) return callable.InvokeFailure(*error);
    // ActionFor() has a value for both accepted types in either region, so the dereference below
    // relies on this check. VerifyAccount on the mainland becomes action 11, category 1.
    if (type != SendCodeType::VerifyAccount && type != SendCodeType::VerifyCurrentAccount)
        return callable.InvokeFailure(BindAccountSdkError::ActionCodeInvalid());
    SendAndLog(std::move(callable), "验证验证码",
               PostVerifySmsCodeRequest(
                   {number, code, Number(*ActionFor(type)), Number(CurrentCodeCategory())}));
}

}  // namespace sdk
