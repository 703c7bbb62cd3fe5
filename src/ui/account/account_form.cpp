#include "ui/account/account_form.h"

#include "sdk/core/string_utils.h"

using engine::InputField;
using sdk::TovikStringUtils;

namespace {

// If the input is invalid, marks the field and shows a message. `error` is the key of the
// translated message, or null if the input is valid. Returns whether the input is valid.
bool ShowInputError(const InputField& field, const char* error) {
    if (!error) return true;
    field.Object().Get<QDInputFieldExtension>()->ShowError();
    ToastUI().ShowFail(sdk::Localized(error));
    return false;
}

const char* AccountError(const std::string& account) {
    if (sdk::IsMainland())
        return account.empty()           ? "account.login.tips.phone.empty"
               : !IsPhoneNumber(account) ? "account.login.tips.phone.invalid"
                                         : nullptr;
    return account.empty()                            ? "account.login.tips.email.empty"
           : !TovikStringUtils::IsMatchEmail(account) ? "account.login.tips.email.invalid"
                                                      : nullptr;
}

}  // namespace

std::string AccountIn(const InputField& field) {
    std::string number = field.text;
    std::erase_if(number, [](char character) { return character == ' ' || character == '-'; });
    for (const char* countryCode : {"", "+86", "0086", "86"})
        if (number.starts_with(countryCode))
            if (std::string rest = number.substr(std::strlen(countryCode)); IsPhoneNumber(rest))
                return rest;
    return Trimmed(field);
}

void AccountForm::Show() const {
    phoneInputField.Object().SetActive(sdk::IsMainland());
    emailInputField.Object().SetActive(!sdk::IsMainland());
}

bool IsPhoneNumber(std::string_view text) {
    return TovikStringUtils::IsMatchPhone(text) &&
           text.find_first_not_of("0123456789") == text.npos;
}

bool IsAccountValid(const AccountForm& form) {
    return ShowInputError(form.Field(), AccountError(form.Account()));
}

bool IsPasswordValid(const InputField& field) {
    constexpr int MinLength = 8;
    const std::string password = Trimmed(field);
    return ShowInputError(field, password.empty() ? "account.login.tips.password.empty"
                                 : TovikStringUtils::Length(password) < MinLength
                                     ? "account.login.tips.password.length.require"
                                     : nullptr);
}

bool IsCodeValid(const InputField& field) {
    return ShowInputError(field,
                          Trimmed(field).empty() ? "account.page.login.code.title" : nullptr);
}
