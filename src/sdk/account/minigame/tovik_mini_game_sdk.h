// Logs players in where the game runs inside another app, whose own login says who they are:
//
//   TovikMiniGameSdk::Login({{.Owner = GetLife(), .OnSuccess = ..., .OnFailure = ...}});
//
// Such a build registers InnerAccount in the place of the account room's module and brings the way
// to that app; this one has none, so that each login fails.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "sdk/account/callables.h"
#include "sdk/account/user_profile.h"
#include "sdk/core/services.h"

namespace sdk {

struct InnerAccessToken {
    bool NewUser = false;
    std::string TokenValue;  // secret, as is the next
    std::string RefreshToken;
    std::int64_t ExpiresIn = 0;
};
RECORD_NAMES(InnerAccessToken, (NewUser, "is_register"), (TokenValue, "access_token"),
             (RefreshToken, "refresh_token"), (ExpiresIn, "expires_in"))

}  // namespace sdk

namespace sdk::minigame {

struct UserProfile {
    std::string UnionID;
    std::string OpenID;
    std::string UID;
    std::string DispalyName;
};
RECORD_NAMES(UserProfile, (UnionID, "union_id"), (OpenID, "open_id"), (UID, "user_id"),
             (DispalyName, "display_name"))

struct AccountError : ErrorOf<AccountError> {
    using ErrorOf::ErrorOf;

    static constexpr std::int32_t IPAllowErrorCode = 2005;
    static constexpr std::int32_t WhitelistErrorCode = 2006;
    static constexpr std::int32_t InBannedErrorCode = 2007;
    static constexpr std::int32_t InnerTokenHasExpiredCode = 401;
};

struct LoginCallable;

// The account is to be deleted soon. Taking that back goes on with the login, once; or, for another
// caller, as often as he asks.
struct RevokeFreezeTimeHelper {
    std::string Message;
    std::function<void()> RevokeFreezeTime;
    std::function<void(const LoginCallable&)> RevokeFreezeTimeWithCallable;
};

struct LoginCallable : Callable<AccountError, AccessToken, UserProfile> {
    std::function<void(const RevokeFreezeTimeHelper&)> OnFreezeTime = nullptr;
};

// The way to the app around the game. Its login yields a token of the maker's.
class ICoreBridge {
  public:
    virtual ~ICoreBridge() = default;
    virtual void Login(ResultCallable<InnerAccessToken> callable);
};

class InnerAccount : public IRegisterAccountService {
  public:
    explicit InnerAccount(std::unique_ptr<ICoreBridge> bridge = std::make_unique<ICoreBridge>())
        : bridge_(std::move(bridge)) {}

    void Setup() override;
    void Login(LoginCallable callable);
    void Logout();

    std::optional<ModelInnerToken> InnerToken() const override;
    std::optional<ModelProfile> Profile() const override;
    void RefreshInnerToken(ResultCallable<> callable) override;

  private:
    engine::Task<> LogIn(LoginCallable callable);
    engine::Task<> Revoke(LoginCallable callable);
    void Keep(const InnerAccessToken& token);
    void InnerLogout();

    std::unique_ptr<ICoreBridge> bridge_;
    std::optional<InnerAccessToken> token_;
    std::optional<UserProfile> profile_;
};

struct TovikMiniGameSdk {
    // Throws before the SDK is started.
    static void Login(LoginCallable callable);
    static void Logout();
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk::minigame
