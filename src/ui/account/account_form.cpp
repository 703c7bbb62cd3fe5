#include "ui/account/account_form.h"

#include "sdk/core/string_utils.h"

using engine::InputField;
using sdk::TovikStringUtils;

namespace {

// If there is a mistake in the input, marks the field and shows a message. `mistake` is the key of
// the translated message. Null: the input is valid. Returns whether the input is valid.
bool ShowMistake(const InputField& field, const char* mistake) {
    if (!mistake) return true;
    field.Object().Get<QDInputFieldExtension>()->ShowMistake();
    ToastUI().ShowFail(sdk::Localized(mistake));
    return false;
}

const char* AccountMistake(const std::string& account) {
    if (sdk::IsMainland())
        return account.empty()                            ? "account.login.tips.phone.empty"
               : !TovikStringUtils::IsMatchPhone(account) ? "account.login.tips.phone.invalid"
                                                          : nullptr;
    return account.empty()                            ? "account.login.tips.email.empty"
           : !TovikStringUtils::IsMatchEmail(account) ? "account.login.tips.email.invalid"
                                                      : nullptr;
}

}  // namespace

void AccountForm::Show() const {
    phoneInputField.Object().SetActive(sdk::IsMainland());
    emailInputField.Object().SetActive(!sdk::IsMainland());
}

bool IsAccountValid(const AccountForm& form) {
    return ShowMistake(form.Field(), AccountMistake(form.Account()));
}

bool IsPasswordValid(const InputField& field) {
    constexpr int MIN_LENGTH = 8;
    const std::string password = Trimmed(field);
    return ShowMistake(field, password.empty() ? "account.login.tips.password.empty"
                              : TovikStringUtils::Length(password) < MIN_LENGTH
                                  ? "account.login.tips.password.length.require"
                                  : nullptr);
}

bool IsCodeValid(const InputField& field) {
    return ShowMistake(field, Trimmed(field).empty() ? "account.page.login.code.title" : nullptr);
}
