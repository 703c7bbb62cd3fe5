// The UI of the account SDK: the agreement, the pages for login, binding, real names and the user
// center, and short messages. They are shown in front of the game's panels.
//
//   AccountPages::Install();   // once, after the first scene was loaded
//
// Afterwards, AgreementService::OpenUI, TovikAccount::Login and TovikCompliance open them.
#pragma once

struct AccountPages {
    static void Install();
};
