// The interface between the account module and its pages, such as the login page. The client
// implements AccountUI; the pages call the handlers, which the account module implements:
//
//   class AccountPages : public AccountUI { ... };
//   AccountUI::Use(&pages);
//
// If there are no pages, logins and bindings fail instead of waiting for the player.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "sdk/account/codes.h"
#include "sdk/account/login_options.h"

namespace engine {
class NativeObject;
}

namespace sdk {

struct IMiniGameConfig;
struct RealnameCerResult;

enum class UILoginPageState {
    UnknownPage = -1,
    LoginSelectPage = 101,
    PwdLoginPage = 201,
    CodeLoginPage = 202,
    RegisterPage = 203,
    RetrievePage = 301,
    LoginLimitPage = 401,
    AntiAddictionPage = 403,
    CoolDownTipsPage = 406,
    MiniGameSyncPage = 999,
};

struct LoginUIPage {
    UILoginPageState PageState = UILoginPageState::UnknownPage;
    std::string Extra = "";  // text on the page; for MiniGameSyncPage, the provider's name
};

enum class SendCodeStatus { Sending, Finished, Failure };

// Handles the buttons of the login pages.
class ILoginUIHandler {
  public:
    virtual ~ILoginUIHandler() = default;

    virtual void PageChanged(const LoginUIPage& oldPage, const LoginUIPage& newPage) = 0;
    virtual void LoginWithPassword(const std::string& account, const std::string& password) = 0;
    virtual void LoginWithCode(const std::string& account, const std::string& code) = 0;
    // `isUIClick` is false if the page starts the login by itself.
    virtual void LoginWithProviderOptions(const LoginOption& option, bool isUIClick) = 0;
    virtual void RegisterAndLogin(const std::string& account, const std::string& password,
                                  const std::string& code) = 0;
    virtual void RetrievePassword(const std::string& account, const std::string& newPassword,
                                  const std::string& code, CodeCategory category) = 0;
    // Calls `status` with Sending immediately, and with Finished or Failure when the request ends.
    virtual void SendVerificationCode(const std::string& account, CodeCategory category,
                                      CodeAction action,
                                      std::function<void(SendCodeStatus)> status) = 0;
    virtual void RevokeDeleteAccount() = 0;
    virtual void CloseUI() = 0;      // cancels the login
    virtual void SwitchOther() = 0;  // returns to the first login page
    virtual void OpenTermsOfUse() = 0;
    virtual void OpenPrivacyPolicy() = 0;
    virtual void OpenContactUs() = 0;
    virtual std::vector<std::string> GetAccounts() const = 0;
    virtual void DeleteSelectedAccount(const std::string& account) = 0;
    virtual void TryOpenMiniGame(const IMiniGameConfig& config) = 0;
};

// Handles the buttons of the pages that bind a phone number or email address.
class IBindViewUIHandler {
  public:
    virtual ~IBindViewUIHandler() = default;

    // Returns whether the login requires a phone number.
    virtual bool IsForedBindPhone() const = 0;
    virtual void CloseUI() = 0;
    virtual void ForedBindAccountWithPhone(
        const std::string& phoneNumber, const std::string& code,
        std::function<void(const ServiceError&)> onFailure = nullptr) = 0;
    virtual void BindAccountWithPhone(const std::string& phoneNumber, const std::string& code) = 0;
    virtual void BindAccountWithEmail(const std::string& email, const std::string& password,
                                      const std::string& code) = 0;
    virtual void SendVerificationCode(const std::string& account, CodeCategory category,
                                      CodeAction action,
                                      std::function<void(SendCodeStatus)> status) = 0;
};

// Handles the buttons of the page that asks for the player's real name.
class IRealnameAuthentication {
  public:
    virtual ~IRealnameAuthentication() = default;

    virtual void CommitInfoAuth(const std::string& name, const std::string& idNumber,
                                ResultCallable<RealnameCerResult> callable) = 0;
    virtual void SwitchOtherAccount() = 0;
    // The page must call this when CommitInfoAuth() has accepted the real name, or is still
    // checking it. Closes the page and continues with the check of the player's play time.
    virtual void OnSuccessAuth() = 0;
};

enum class ToastStyle { Normal, Success, Fail, Warning };

class AccountUI {
  public:
    static AccountUI& Current();
    // Sets the pages. Call Use(nullptr) before they are destroyed.
    static void Use(AccountUI* pages);

    virtual ~AccountUI() = default;

    // The functions that open a page return false if the client does not have this page.

    // Opens this login page. If another one is open, replaces it.
    virtual bool OpenLogin(const LoginUIPage&, ILoginUIHandler&) { return false; }
    virtual void CloseLogin() {}
    virtual bool OpenBind(CodeCategory, IBindViewUIHandler&) { return false; }
    virtual void CloseBind() {}
    virtual bool OpenRealname(IRealnameAuthentication&) { return false; }
    virtual void CloseRealname() {}

    // Opens the user center. The page calls the methods of `handler` (UserCenterHandler in
    // user_center/user_center.cpp), and AnswerUserCenter() receives their results. When the page
    // closes, the implementation must post the notification "kUserCenterCloseMessage".
    virtual bool OpenUserCenter(const engine::NativeObject& /*handler*/) { return false; }
    virtual void AnswerUserCenter(const std::string& /*callbackId*/,
                                  const ServiceError* /*error*/) {}
    virtual void CloseUserCenter() {}

    virtual void Toast(const std::string&, ToastStyle) {}
    virtual void ShowIndicator() {}
    virtual void HideIndicator() {}
    // Shows a message and calls `onButton` when the player has confirmed it.
    virtual void Alert(const std::string& /*title*/, const std::string& /*content*/,
                       const std::string& /*button*/, std::function<void()> onButton) {
        onButton();
    }
    // Shows a message about the play time of a minor, like Alert(). Closes the previous one if it
    // is still open, because it is out of date. The player can then no longer confirm it.
    virtual void PlayTimeAlert(const std::string& title, const std::string& content,
                               const std::string& button, std::function<void()> onButton) {
        Alert(title, content, button, std::move(onButton));
    }
};

// Returns the translation of a text of the account module, such as
// "account.message.code.send.failed".
std::string Localized(const std::string& identifier);

// Shows the loading indicator for as long as this object exists. There can be several at a time.
class LoadingIndicator {
  public:
    explicit LoadingIndicator(bool isShown = true);
    LoadingIndicator(const LoadingIndicator&) = delete;
    ~LoadingIndicator();

  private:
    bool isShown_;
};

}  // namespace sdk
