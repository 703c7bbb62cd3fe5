// Players log in with a phone number in mainland China, and with an email address elsewhere. Forms
// contain an input field for each of the two. An AccountForm selects the field that is needed.
#pragma once

#include "ui/account/forms.h"
#include "ui/account/messages.h"

// Returns the phone number, email address or other name of an account that the player has typed. A
// phone number is returned as the account service expects it: 13812345678 for +86 138 1234 5678.
std::string AccountIn(const engine::InputField& field);

struct AccountForm {
    engine::InputField& phoneInputField;
    engine::InputField& emailInputField;

    // Returns the field for phone numbers in mainland China, and the field for email addresses
    // elsewhere.
    engine::InputField& Field() const {
        return sdk::IsMainland() ? phoneInputField : emailInputField;
    }
    // Shows the field that Field() returns, and hides the other one.
    void Show() const;

    std::string Account() const { return AccountIn(Field()); }
};

// Returns whether the text is a phone number of mainland China, without a country code.
bool IsPhoneNumber(std::string_view text);

// Check the input and return whether it is valid. If not, mark the field and show a message.
bool IsAccountValid(const AccountForm& form);
bool IsPasswordValid(const engine::InputField& field);
bool IsCodeValid(const engine::InputField& field);
