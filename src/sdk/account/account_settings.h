// What the game and the server's configuration say of accounts.
#pragma once

#include <algorithm>

#include "sdk/account/login_options.h"
#include "sdk/core/configuration.h"

namespace sdk {

struct AccountSettings {
    int AccountRecordCount = 10;       // names that were typed
    int InputAccountRecordCount = 10;  // accounts that logged in
    bool AutoGuestEnabled = false;

    void Update(const AppServerConfig& config) {
        if (skipAutoGuest_) return;
        AutoGuestEnabled = std::ranges::any_of(config.AuthItems, [](const AppAuthItem& item) {
            return item.Enable && item.Category == LoginOptions::AutoGuest;
        });
    }
    // For good: after the first login by itself no guest is made without being asked for.
    void DisableAutoGuest() {
        AutoGuestEnabled = false;
        skipAutoGuest_ = true;
    }

  private:
    bool skipAutoGuest_ = false;
};

}  // namespace sdk
