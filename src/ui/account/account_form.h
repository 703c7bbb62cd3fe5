// The input field for the account's name, used by several forms: on the mainland the name is a
// phone number, overseas it is an email address.
#pragma once

#include "ui/account/forms.h"
#include "ui/account/messages.h"

struct AccountForm {
    engine::InputField& phoneInputField;
    engine::InputField& emailInputField;

    // Returns the field that is used in this region.
    engine::InputField& Field() const {
        return sdk::IsMainland() ? phoneInputField : emailInputField;
    }
    // Shows the field for this region and hides the other one.
    void Show() const;

    std::string Account() const { return Trimmed(Field()); }
};

// Check the input and return whether it is valid. If not, mark the field and show a message.
bool IsAccountValid(const AccountForm& form);
bool IsPasswordValid(const engine::InputField& field);
bool IsCodeValid(const engine::InputField& field);
