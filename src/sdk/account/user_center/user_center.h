// Opens the user center, the page where players manage their account: they can switch to another
// account, bind login methods, log out, and delete the account. The callbacks of an observer notify
// the game of what the player does:
//
//   TovikUserCenter::OpenUserCenter({.OnLogoutAction = [] { BackToTheEntry(); }});
#pragma once

#include <functional>

#include "sdk/account/user_profile.h"

namespace sdk {

// The callbacks for what the player does in the user center. Each can be left empty.
struct UserCenterObserver {
    std::function<void()> OnOpenAction = nullptr;
    std::function<void()> OnClosedAction = nullptr;
    // A guest has become a regular player.
    std::function<void(const UserProfile&)> OnIdentityChangedAction = nullptr;
    // The player is logged out. Also called when the player requests the deletion of the account or
    // wants to log in with another one.
    std::function<void()> OnLogoutAction = nullptr;
    // The player has requested the deletion of the account.
    std::function<void()> OnDeregisterAction = nullptr;
    // The player wants to log in with an account that is not saved on this device.
    std::function<void()> OnSwitchOtherAccountAction = nullptr;
    // The player has switched to an account that is saved on this device.
    std::function<void(const AccessToken&, const UserProfile&)> OnAccountSwitchedAction = nullptr;
};

struct TovikUserCenter {
    // The observer replaces the one of the previous call.
    static void OpenUserCenter(UserCenterObserver observer);
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
