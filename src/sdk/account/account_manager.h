// Stores which player is logged in: the token, the profile, and the accounts saved on this device.
// Used by LoginService, BindService and AccountService.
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

// The notifications that are posted during a login and at a logout. The login pages and the SDK's
// modules observe them.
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
    // Returns the data for the real-name check (tovik_compliance.h). Empty after a logout.
    const std::map<std::string, std::string>& ExtraData() const { return extraData_; }

    // Uses this token for the next requests. Called during a login, which can still fail
    // afterwards.
    void TryToken(const InnerToken& token);
    // Ends a login successfully. Saves the token from TryToken() for the next start.
    UserProfile CompleteLogin(UserProfile profile);
    // Ends a failed login. If a player was logged in before, that player stays logged in:
    // `previous` is their token.
    void RestoreToken(const InnerToken& previous);
    // Replaces the current token with the saved one. If no token is saved, the current token
    // becomes empty.
    void LoadSavedToken();
    // Sets and saves the current account and its token.
    void SetCurrent(const InnerToken& token, UserProfile profile);
    void Logout();

    // Exchanges a token for a new one of the same account, and stores the new one in place of the
    // old one.
    engine::Task<Reply<InnerToken>> RefreshToken(InnerToken token);
    // Exchanges the current token for one with another login method (login_options.h), for example
    // after a guest has bound a phone number. Fails if `player` is not the token of the account
    // that is logged in. `name` is the player's display name and can be empty.
    engine::Task<Reply<InnerToken>> RefreshCategory(InnerToken player, std::int32_t loginCategory,
                                                    std::string name = "");
    // Fetches the current player's profile from the account service.
    engine::Task<Reply<UserProfile>> RefreshUserProfile();
    // Fetches the profile like RefreshUserProfile(). If a guest has meanwhile become a regular
    // player, also refreshes the token.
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

// Returns the login method of players who have bound an account: LoginOptions::Phone on the
// mainland, LoginOptions::Email overseas.
std::int32_t BoundLoginCategory();

}  // namespace sdk
