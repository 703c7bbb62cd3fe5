// The pages of the account module, and the interfaces that they call. The client provides the
// pages. Without them, the defaults below let every login, binding and warning complete:
//
//   class AccountPages : public AccountUI { ... };
//   AccountUI::Use(&pages);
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
    std::string Extra = "";  // an account name to fill in, or the text to show
};

enum class SendCodeStatus { Sending, Finished, Failure };

// Handles the buttons of the login pages.
class ILoginUIHandler {
  public:
    virtual ~ILoginUIHandler() = default;

    virtual void PageChanged(const LoginUIPage& oldPage, const LoginUIPage& newPage) = 0;
    virtual void LoginWithPassword(const std::string& account, const std::string& password) = 0;
    virtual void LoginWithCode(const std::string& account, const std::string& code) = 0;
    virtual void LoginWithProviderOptions(const LoginOption& option, bool isUIClick) = 0;
    virtual void RegisterAndLogin(const std::string& account, const std::string& password,
                                  const std::string& code) = 0;
    virtual void RetrievePassword(const std::string& account, const std::string& newPassword,
                                  const std::string& code, CodeCategory category) = 0;
    // Calls `status` with Sending immediately, then with Finished or Failure.
    virtual void SendVerificationCode(const std::string& account, CodeCategory category,
                                      CodeAction action,
                                      std::function<void(SendCodeStatus)> status) = 0;
    virtual void RevokeDeleteAccount() = 0;
    virtual void CloseUI() = 0;      // cancels the login
    virtual void SwitchOther() = 0;  // back to the first page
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
    // Called by the page after CommitInfoAuth() has succeeded.
    virtual void OnSuccessAuth() = 0;
};

enum class ToastStyle { Normal, Success, Fail, Warning };

class AccountUI {
  public:
    static AccountUI& Current();
    // Null: no pages. Call Use(nullptr) before the pages are destroyed.
    static void Use(AccountUI* pages);

    virtual ~AccountUI() = default;

    // The Open functions return false if there is no such page, and replace the previous page.
    virtual bool OpenLogin(const LoginUIPage&, ILoginUIHandler&) { return false; }
    virtual void CloseLogin() {}
    virtual bool OpenBind(CodeCategory, IBindViewUIHandler&) { return false; }
    virtual void CloseBind() {}
    virtual bool OpenRealname(IRealnameAuthentication&) { return false; }
    virtual void CloseRealname() {}
    // The user center. It calls the methods of `handler`, which user_center/user_center.cpp
    // describes, and AnswerUserCenter() receives the result of each call. When the page closes, the
    // implementation must post "kUserCenterCloseMessage".
    virtual bool OpenUserCenter(const engine::NativeObject& /*handler*/) { return false; }
    virtual void AnswerUserCenter(const std::string& /*callbackId*/,
                                  const ServiceError* /*error*/) {}
    virtual void CloseUserCenter() {}

    virtual void Toast(const std::string&, ToastStyle) {}
    virtual void ShowIndicator() {}
    virtual void HideIndicator() {}
    // Shows a message that the player must confirm.
    virtual void Alert(const std::string& /*title*/, const std::string& /*content*/,
                       const std::string& /*button*/, std::function<void()> onButton) {
        onButton();
    }
};

// Returns a translated text of the account module.
std::string Localized(const std::string& identifier);

// Shows the loading indicator while at least one of these objects exists.
class LoadingIndicator {
  public:
    explicit LoadingIndicator(bool isShown = true);
    LoadingIndicator(const LoadingIndicator&) = delete;
    ~LoadingIndicator();

  private:
    bool isShown_;
};

}  // namespace sdk
