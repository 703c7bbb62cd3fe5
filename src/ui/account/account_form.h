// Shared by the forms for the SDK's own accounts. On the mainland an account is a phone number,
// overseas it is an email address.
#pragma once

#include "ui/account/forms.h"
#include "ui/account/messages.h"

struct AccountForm {
    engine::InputField& phoneInputField;
    engine::InputField& emailInputField;

    // Returns the field for this region.
    engine::InputField& Field() const {
        return sdk::IsMainland() ? phoneInputField : emailInputField;
    }
    // Shows the field for this region and hides the other one.
    void Show() const;

    std::string Account() const { return Trimmed(Field()); }
};

// Return whether the input is valid. If not, they mark the field and show the reason.
bool IsAccountValid(const AccountForm& form);
bool IsPasswordValid(const engine::InputField& field);
bool IsCodeValid(const engine::InputField& field);
