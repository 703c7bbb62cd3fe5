// What the account room shows, and what its pages may ask of it. Whoever has pages takes the place
// of the defaults below, with which every login, binding and warning still comes to an end:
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
    std::string Extra = "";  // an account to begin with, or the text to show
};

enum class SendCodeStatus { Sending, Finished, Failure };

// How the login pages ask for what their buttons say.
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
    // The status is Sending at once, then one of the others.
    virtual void SendVerificationCode(const std::string& account, CodeCategory category,
                                      CodeAction action,
                                      std::function<void(SendCodeStatus)> status) = 0;
    virtual void RevokeDeleteAccount() = 0;
    virtual void CloseUI() = 0;      // the player gives up
    virtual void SwitchOther() = 0;  // back to the first page
    virtual void OpenTermsOfUse() = 0;
    virtual void OpenPrivacyPolicy() = 0;
    virtual void OpenContactUs() = 0;
    virtual std::vector<std::string> GetAccounts() const = 0;
    virtual void DeleteSelectedAccount(const std::string& account) = 0;
    virtual void TryOpenMiniGame(const IMiniGameConfig& config) = 0;
};

// The same for the pages on which a phone number or an address is bound.
class IBindViewUIHandler {
  public:
    virtual ~IBindViewUIHandler() = default;

    // The login goes on only with a phone number.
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

// And for the page on which a player says his real name.
class IRealnameAuthentication {
  public:
    virtual ~IRealnameAuthentication() = default;

    virtual void CommitInfoAuth(const std::string& name, const std::string& idNumber,
                                ResultCallable<RealnameCerResult> callable) = 0;
    virtual void SwitchOtherAccount() = 0;
    // After a CommitInfoAuth that was accepted.
    virtual void OnSuccessAuth() = 0;
};

enum class ToastStyle { Normal, Success, Fail, Warning };

class AccountUI {
  public:
    static AccountUI& Current();
    // Null: nobody. Whoever shows the pages takes itself back before it ends.
    static void Use(AccountUI* pages);

    virtual ~AccountUI() = default;

    // Whether there is such a page. It is shown in the place of the one before.
    virtual bool OpenLogin(const LoginUIPage&, ILoginUIHandler&) { return false; }
    virtual void CloseLogin() {}
    virtual bool OpenBind(CodeCategory, IBindViewUIHandler&) { return false; }
    virtual void CloseBind() {}
    virtual bool OpenRealname(IRealnameAuthentication&) { return false; }
    virtual void CloseRealname() {}
    // The player's own page, which calls what user_center/user_center.cpp describes. Whoever shows
    // it posts "kUserCenterCloseMessage" when it closes, and hears how each of its wishes ended.
    virtual bool OpenUserCenter(const engine::NativeObject& /*handler*/) { return false; }
    virtual void AnswerUserCenter(const std::string& /*callbackId*/,
                                  const ServiceError* /*error*/) {}
    virtual void CloseUserCenter() {}

    virtual void Toast(const std::string&, ToastStyle) {}
    virtual void ShowIndicator() {}
    virtual void HideIndicator() {}
    // Something that the player has to confirm.
    virtual void Alert(const std::string& /*title*/, const std::string& /*content*/,
                       const std::string& /*button*/, std::function<void()> onButton) {
        onButton();
    }
};

// A text of the account room's own table.
std::string Localized(const std::string& identifier);

// Shows the indicator as long as one of these lives.
class Waiting {
  public:
    explicit Waiting(bool isShown = true);
    Waiting(const Waiting&) = delete;
    ~Waiting();

  private:
    bool isShown_;
};

}  // namespace sdk
