// What the forms for the SDK's own accounts have in common. An account is a phone number on the
// mainland and an address overseas.
#pragma once

#include "ui/account/forms.h"
#include "ui/account/messages.h"

struct AccountForm {
    engine::InputField& phoneInputField;
    engine::InputField& emailInputField;

    // The one that belongs to this region.
    engine::InputField& Field() const {
        return sdk::IsMainland() ? phoneInputField : emailInputField;
    }
    // Shows it and hides the other.
    void Show() const;

    std::string Account() const { return Trimmed(Field()); }
};

// Each says what is wrong, if something is, on the screen too.
bool IsAccountValid(const AccountForm& form);
bool IsPasswordValid(const engine::InputField& field);
bool IsCodeValid(const engine::InputField& field);
