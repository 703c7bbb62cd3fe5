// The player's own page, a web page of the maker's that the device shows: on it he sees which
// accounts this device remembers, switches between them, binds, unbinds and logs out. The game
// hears what he did:
//
//   TovikUserCenter::OpenUserCenter({.OnLogoutAction = [] { BackToTheEntry(); }});
#pragma once

#include <functional>

#include "sdk/account/user_profile.h"

namespace sdk {

// Actions that are not set are skipped.
struct UserCenterObserver {
    std::function<void()> OnOpenAction = nullptr;
    std::function<void()> OnClosedAction = nullptr;
    // A guest has become somebody.
    std::function<void(const UserProfile&)> OnIdentityChangedAction = nullptr;
    std::function<void()> OnLogoutAction = nullptr;  // before the next two as well
    std::function<void()> OnDeregisterAction = nullptr;
    std::function<void()> OnSwitchOtherAccountAction = nullptr;
    std::function<void(const AccessToken&, const UserProfile&)> OnAccountSwitchedAction = nullptr;
};

struct TovikUserCenter {
    // Takes the place of the observer before.
    static void OpenUserCenter(UserCenterObserver observer);
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
