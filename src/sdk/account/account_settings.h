// The settings of the account module. The game can change them through TovikAccount::Settings().
#pragma once

#include <algorithm>

#include "sdk/account/login_options.h"
#include "sdk/core/configuration.h"

namespace sdk {

struct AccountSettings {
    int AccountRecordCount = 10;       // maximum number of names saved for the login pages
    int InputAccountRecordCount = 10;  // maximum number of accounts saved with their tokens
    // Whether players without a saved login get a guest account instead of the login pages. Only
    // applies overseas, and only to the first login after the start.
    bool AutoGuestEnabled = false;

    // Sets AutoGuestEnabled to the value in the server's configuration.
    void Update(const AppServerConfig& config) {
        if (skipAutoGuest_) return;
        AutoGuestEnabled = std::ranges::any_of(config.AuthItems, [](const AppAuthItem& item) {
            return item.Enable && item.Category == LoginOptions::AutoGuest;
        });
    }
    // Sets AutoGuestEnabled to false until the game is restarted. Update() then no longer changes
    // it.
    void DisableAutoGuest() {
        AutoGuestEnabled = false;
        skipAutoGuest_ = true;
    }

  private:
    bool skipAutoGuest_ = false;
};

}  // namespace sdk
