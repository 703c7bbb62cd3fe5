// Logs players in, on the SDK's login pages or without them. Only one login runs at a time.
//
// On the pages, a player can make several attempts, for example if the password was wrong. The
// login ends when an attempt succeeds or the player closes the pages.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sdk/account/account_manager.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/bind_service.h"
#include "sdk/account/login_api.h"
#include "sdk/account/login_limit_status.h"
#include "sdk/account/provider_authorize.h"

namespace sdk {

class LoginService : public ILoginUIHandler, public engine::Owner {
  public:
    LoginService(AccountManager& accounts, BindService& binding)
        : accounts_(accounts), binding_(binding) {}

    void Login(LoginCallable callable);
    void Login(const ILoginApiClass& api, LoginApiCallable callable);
    // Switches to another account saved on this device.
    void SwitchAccount(const std::string& uid, SwitchCallable callable);
    bool IsBusy() const { return login_ || switch_; }
    // Cancels the current login or account switch, if any.
    void Cancel();

    void PageChanged(const LoginUIPage& oldPage, const LoginUIPage& newPage) override;
    void LoginWithPassword(const std::string& account, const std::string& password) override;
    void LoginWithCode(const std::string& account, const std::string& code) override;
    void LoginWithProviderOptions(const LoginOption& option, bool isUIClick) override;
    void RegisterAndLogin(const std::string& account, const std::string& password,
                          const std::string& code) override;
    void RetrievePassword(const std::string& account, const std::string& newPassword,
                          const std::string& code, CodeCategory category) override;
    void SendVerificationCode(const std::string& account, CodeCategory category, CodeAction action,
                              std::function<void(SendCodeStatus)> status) override;
    void RevokeDeleteAccount() override;
    void CloseUI() override { Cancel(); }
    void SwitchOther() override;
    void OpenTermsOfUse() override;
    void OpenPrivacyPolicy() override;
    void OpenContactUs() override;
    std::vector<std::string> GetAccounts() const override;
    void DeleteSelectedAccount(const std::string& account) override;
    void TryOpenMiniGame(const IMiniGameConfig& config) override;

  private:
    // The login that is running. Its requests are cancelled when this object is destroyed.
    struct CurrentLogin : engine::Owner {
        LoginCallable callable;
        bool isHeadless = false;  // the game has its own login pages
        // Asks the player whether to keep an account that is about to be deleted.
        RevokeDeleteAccountDelegate onCooldown;
        std::optional<InnerToken> previousToken;  // restored if the login fails

        bool hasPages = false;    // the SDK's login pages are open
        bool hasExpired = false;  // the saved token has expired
        bool hasOneTapFailed = false;
        std::unique_ptr<engine::CancellationSource> attempt;  // destroying it cancels the attempt
    };

    struct AccountSwitch : engine::Owner {
        SwitchCallable callable;
    };

    CurrentLogin* Begin(LoginCallable callable);
    void Attempt(std::function<engine::Task<>()> attempt);
    std::unique_ptr<CurrentLogin> End();
    void Succeed(const LoginLimitStatus& status);
    void Fail(const ServiceError& error);
    // Ends an attempt to log in. If the login pages are open, the player can try again; otherwise
    // the whole login fails. The player sees `playerMessage`, or the error's message if it is null.
    void FailAttempt(const ServiceError& error, const char* playerMessage = nullptr);
    // Opens a login page. If the client has no login pages, ends the login with the error
    // `errorWithoutPages`.
    void ShowPage(const LoginUIPage& page, const ServiceError& errorWithoutPages);

    // The steps of a login. Each step calls the next one, or one of the functions that end the
    // attempt or the login: Succeed(), Fail(), FailAttempt().
    engine::Task<> ChooseFlow();
    engine::Task<> SendLogin(TovikRequestAbstract<LoginResult> request, std::string account);
    engine::Task<> LoginByOneTap(bool isUIClick);
    engine::Task<> Authorize(LoginOption option);
    engine::Task<> HandleLoginResult(LoginResult login);
    engine::Task<> VerifyInnerTokenFlow(bool quick);
    void ShowLimitStatus(const LoginLimitStatus& status);
    engine::Task<> ReturnLimitStatus(LoginLimitStatus status);
    engine::Task<> Switch(InnerToken token);

    // Waits for a reply and shows the loading indicator meanwhile, unless the game has its own
    // login pages.
    template <class T>
    engine::Task<Reply<T>> WithIndicator(engine::Task<Reply<T>> reply) const {
        const LoadingIndicator indicator(!login_->isHeadless);
        co_return co_await reply;
    }

    AccountManager& accounts_;
    BindService& binding_;
    std::unique_ptr<CurrentLogin> login_;
    std::unique_ptr<AccountSwitch> switch_;
};

}  // namespace sdk
