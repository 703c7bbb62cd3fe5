// The settings of the account module. The game can change them through TovikAccount::Settings().
#pragma once

#include <algorithm>

#include "sdk/account/login_options.h"
#include "sdk/core/configuration.h"

namespace sdk {

struct AccountSettings {
    int AccountRecordCount = 10;       // maximum of names saved for the login pages
    int InputAccountRecordCount = 10;  // maximum of accounts saved with their tokens
    // Whether a player's first login creates a guest account instead of opening the login pages.
    bool AutoGuestEnabled = false;

    // Sets AutoGuestEnabled to the value in the server's configuration.
    void Update(const AppServerConfig& config) {
        if (skipAutoGuest_) return;
        AutoGuestEnabled = std::ranges::any_of(config.AuthItems, [](const AppAuthItem& item) {
            return item.Enable && item.Category == LoginOptions::AutoGuest;
        });
    }
    // Disables AutoGuestEnabled until the game is restarted, whatever the server's configuration.
    void DisableAutoGuest() {
        AutoGuestEnabled = false;
        skipAutoGuest_ = true;
    }

  private:
    bool skipAutoGuest_ = false;
};

}  // namespace sdk
