// What the player sees of the maker's SDK: the agreement, the pages of the login, of a binding and
// of his real name, and short messages. They stand by themselves in front of the game's panels.
//
//   AccountPages::Install();   // once, after the first scene
//
// From then on AgreementService::OpenUI, TovikAccount::Login and TovikCompliance open them.
#pragma once

struct AccountPages {
    static void Install();
};
