// Opens the user center, a web page where players see the accounts saved on this device, switch
// between them, bind, unbind and log out. The observer is notified of these actions:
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
    // A guest has become a regular player.
    std::function<void(const UserProfile&)> OnIdentityChangedAction = nullptr;
    std::function<void()> OnLogoutAction = nullptr;  // also called with the next two
    std::function<void()> OnDeregisterAction = nullptr;
    std::function<void()> OnSwitchOtherAccountAction = nullptr;
    std::function<void(const AccessToken&, const UserProfile&)> OnAccountSwitchedAction = nullptr;
};

struct TovikUserCenter {
    // Replaces the previous observer.
    static void OpenUserCenter(UserCenterObserver observer);
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
