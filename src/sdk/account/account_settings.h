// The account settings of the game and of the server's configuration.
#pragma once

#include <algorithm>

#include "sdk/account/login_options.h"
#include "sdk/core/configuration.h"

namespace sdk {

struct AccountSettings {
    int AccountRecordCount = 10;       // the most names to save for the login pages
    int InputAccountRecordCount = 10;  // the most accounts to save with their tokens
    bool AutoGuestEnabled = false;

    void Update(const AppServerConfig& config) {
        if (skipAutoGuest_) return;
        AutoGuestEnabled = std::ranges::any_of(config.AuthItems, [](const AppAuthItem& item) {
            return item.Enable && item.Category == LoginOptions::AutoGuest;
        });
    }
    // Permanently disables guest accounts that are created without the player's request. Called at
    // the first automatic login.
    void DisableAutoGuest() {
        AutoGuestEnabled = false;
        skipAutoGuest_ = true;
    }

  private:
    bool skipAutoGuest_ = false;
};

}  // namespace sdk
