// Who is logged in: his token, his profile and what else the SDK remembers. The services for
// logging in and for binding change it through this; nobody else does.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/tasks/life.h"
#include "sdk/account/account_settings.h"
#include "sdk/account/ask.h"
#include "sdk/account/login_history_record.h"
#include "sdk/core/notification_center.h"

namespace sdk {

// What pages and modules hear of logins.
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
    // Whether this is a token of whoever is logged in.
    bool IsCurrent(const InnerToken& token) const { return token_ && token_->Sub() == token.Sub(); }
    // The real-name data of the last login.
    const std::map<std::string, std::string>& ExtraData() const { return extraData_; }

    // Of a login that may still fail; kept once its profile is known.
    void TryToken(const InnerToken& token);
    UserProfile CompleteLogin(UserProfile profile);
    // After a login that failed: whoever was logged in before still is.
    void TakeBackToken(const InnerToken& before);
    // That of the last login that succeeded, if any. After one that was given up, with whose token
    // the next must not go on.
    void TakeKeptToken();
    // Another account, or the same with another token.
    void Adopt(const InnerToken& token, UserProfile profile);
    void Logout();

    // Gives up a token for a new one of the same account. Whoever is remembered or logged in with
    // the old one has the new one then; a logout or a switch in the meantime stays.
    engine::Task<Reply<InnerToken>> RefreshToken(InnerToken token);
    // The same for a player who logs in another way from now on, unless he has left meanwhile; the
    // name is that of his provider.
    engine::Task<Reply<InnerToken>> RefreshCategory(InnerToken player, std::int32_t loginCategory,
                                                    std::string name = "");
    engine::Task<Reply<UserProfile>> RefreshUserProfile();
    // The profile anew, and the token too when a guest has become somebody.
    engine::Task<Reply<UserProfile>> UpdateProfile();

  private:
    engine::Task<Reply<InnerToken>> Exchange(InnerToken token,
                                             TovikRequestAbstract<InnerToken> request);
    void Keep();

    std::optional<InnerToken> token_;
    bool isKept_ = false;  // for the next start
    std::optional<UserProfile> profile_;
    std::map<std::string, std::string> extraData_;
};

// With which an account of this region logs in once it has a number or an address.
std::int32_t BoundLoginCategory();

}  // namespace sdk
