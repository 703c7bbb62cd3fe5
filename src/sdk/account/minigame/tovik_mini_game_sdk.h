// Logs players in if the game runs as a mini game inside another app, such as WeChat. Uses the
// login of this app:
//
//   TovikMiniGameSdk::Login({{.Owner = GetLife(), .OnSuccess = ..., .OnFailure = ...}});
//
// A build for such an app must implement ICoreBridge and register an InnerAccount with it, in place
// of the AccountService. Without this, each login fails.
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
    std::string TokenValue;  // secret, like RefreshToken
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

// Passed to the game during a login if the player has requested the deletion of the account.
struct RevokeFreezeTimeHelper {
    std::string Message;
    // Both functions cancel the deletion and continue the login. The first one reports the result
    // to the callbacks that were passed to Login(), and can be called only once. The second one
    // reports the result to the callbacks that it receives.
    std::function<void()> RevokeFreezeTime;
    std::function<void(const LoginCallable&)> RevokeFreezeTimeWithCallable;
};

struct LoginCallable : Callable<AccountError, AccessToken, UserProfile> {
    std::function<void(const RevokeFreezeTimeHelper&)> OnFreezeTime = nullptr;
};

// The connection to the app in which the game runs. Login() logs the player in through this app and
// returns a token of the account service.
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
    engine::Task<> RunLogin(LoginCallable callable);
    engine::Task<> Revoke(LoginCallable callable);
    void SaveToken(const InnerAccessToken& token);
    void InnerLogout();

    std::unique_ptr<ICoreBridge> bridge_;
    std::optional<InnerAccessToken> token_;
    std::optional<UserProfile> profile_;
};

struct TovikMiniGameSdk {
    // Throws if the SDK has not been started.
    static void Login(LoginCallable callable);
    static void Logout();
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk::minigame
