// Holds the current login: the token, the profile and the saved accounts. The login, binding and
// account services change it through this class.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/tasks/life.h"
#include "sdk/account/account_settings.h"
#include "sdk/account/login_history_record.h"
#include "sdk/account/send_async.h"
#include "sdk/core/notification_center.h"

namespace sdk {

// Notifications about logins for the pages and the SDK's modules.
struct AccountNotifications {
    static constexpr NotificationKey<> WillInnerLogin{"quendar.sdk.will.inner.login.message"};
    static constexpr NotificationKey<> InnerLoginSuccess{"quendar.sdk.inner.login.success.message"};
    static constexpr NotificationKey<> InnerLoginFailure{"quendar.sdk.inner.login.failure.message"};
    static constexpr NotificationKey<> WillVerifyLimit{"quendar.sdk.will.verify.limit.message"};
    static constexpr NotificationKey<> UserLoginSuccess{
        "quendar.sdk.account.login.success.message"};
    static constexpr NotificationKey<> UserLoginFailure{
        "quendar.sdk.account.login.failure.message"};
    static constexpr NotificationKey<> Logout{"quendar.sdk.account.logout.message"};
};

class AccountManager : public engine::Owner {
  public:
    AccountSettings Settings;
    LoginHistoryRecord Records{Settings};

    void Initialize();

    const std::optional<InnerToken>& CurrentInnerToken() const { return token_; }
    const std::optional<UserProfile>& CurrentUserProfile() const { return profile_; }
    // Returns whether this token belongs to the account that is logged in.
    bool IsCurrent(const InnerToken& token) const { return token_ && token_->Sub() == token.Sub(); }
    // Returns the real-name data of the last login. Empty after a logout.
    const std::map<std::string, std::string>& ExtraData() const { return extraData_; }

    // TryToken() uses a token for a login that can still fail. CompleteLogin() saves it.
    void TryToken(const InnerToken& token);
    UserProfile CompleteLogin(UserProfile profile);
    // Restores the previous player's token after a login has failed.
    void RestoreToken(const InnerToken& previous);
    // Restores the saved token of the last successful login, if any. Called when a login has
    // failed, so that the next login does not use its token.
    void LoadSavedToken();
    // Switches to another account, or to another token of the same account.
    void SetCurrent(const InnerToken& token, UserProfile profile);
    void Logout();

    // Exchanges a token for a new one of the same account. Replaces the old token in the saved
    // accounts and, if it is still in use, in the current login.
    engine::Task<Reply<InnerToken>> RefreshToken(InnerToken token);
    // The same, but also changes the player's login method. Fails if the player is no longer logged
    // in. `name` is the player's name at the provider, or a display name; may be empty.
    engine::Task<Reply<InnerToken>> RefreshCategory(InnerToken player, std::int32_t loginCategory,
                                                    std::string name = "");
    engine::Task<Reply<UserProfile>> RefreshUserProfile();
    // Fetches the profile again. Also renews the token if a guest has become a regular player.
    engine::Task<Reply<UserProfile>> UpdateProfile();

  private:
    engine::Task<Reply<InnerToken>> RequestNewToken(InnerToken token,
                                                    TovikRequestAbstract<InnerToken> request);
    void SaveToken();

    std::optional<InnerToken> token_;
    bool isSaved_ = false;  // whether token_ is saved for the next start
    std::optional<UserProfile> profile_;
    std::map<std::string, std::string> extraData_;
};

// Returns the login category for a phone number (mainland) or an email address (overseas).
std::int32_t BoundLoginCategory();

}  // namespace sdk
