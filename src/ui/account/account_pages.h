// The pages that the account SDK shows in front of the game's panels: the agreement, the login, the
// binding of a phone number, the real-name check, the user center, and short messages.
//
//   AccountPages::Install();   // once, after the first scene was loaded
//
// Afterwards, the SDK opens the pages by itself, for example when TovikAccount::Login() is called.
#pragma once

struct AccountPages {
    static void Install();
};
