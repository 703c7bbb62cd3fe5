// The first login page in mainland China. The player can log in with a phone number and a code,
// with a password, with one tap through the mobile carrier, or through another app such as WeChat.
#include <nlohmann/json.hpp>

#include "engine/scene/component_type.h"
#include "engine/ui/toggle.h"
#include "sdk/account/account_manager.h"
#include "sdk/account/inner_analysis.h"
#include "sdk/account/moblie_carrier.h"
#include "sdk/account/wechat_config.h"
#include "sdk/core/agreement.h"
#include "sdk/core/string_utils.h"
#include "ui/account/account_form.h"
#include "ui/account/link_text.h"
#include "ui/account/login_controller.h"

using engine::Button;
using engine::InputField;
using engine::SceneObject;
using sdk::AccountNotifications;
using sdk::InnerAnalysis;
using sdk::LoginOption;
using sdk::LoginOptions;
using sdk::MoblieCarrierHelper;
using sdk::NotificationCenter;

namespace {

// Page names for the analysis reports.
constexpr const char* LoginPage = "验证码登录";
constexpr const char* AgreementAlert = "其他登录隐私协议";

// One view with two styles: phone number with code, and account with password. Both use
// phoneInputField, and the active state of pwdContainer records which style is shown. In the code
// style, sending a code, logging in and choosing another app go through ShowAgreeAlertView(),
// which runs the action at once or keeps it in agreeOkAction_ until the player accepts. The
// server's list decides which other login buttons are visible.
class SDKUINewLoginView : public SDKUILoginBase {
  public:
    void Show(const sdk::LoginUIPage& page) override {
        SDKUILoginBase::Show(page);
        ResetOtherLoginButtons();
    }
    void Hide() override {
        // Runs when the controller opens another page, so a phone number, code or password does
        // not reappear when the player returns. Hiding for the mobile carrier uses OnlyHide()
        // instead and keeps them.
        phoneInputField->SetText("");
        codeInputField->SetText("");
        pwdInputField->SetText("");
        OnlyHide();
    }

  private:
    // Connects a login method of the server with its button. `name` is used only in the analysis
    // reports.
    struct OtherLogin {
        std::int32_t option;
        const engine::Node<Button>& button;
        const char* name;
    };
    using Action = std::function<void()>;

    void Init() override {
        NotificationCenter& notifications = NotificationCenter::Default();
        // Hides this page while the mobile carrier shows its own login page.
        notifications.AddObserver(*this, MoblieCarrierHelper::LoginPageEnter,
                                  [this] { OnlyHide(); });
        // Closing the carrier's page and choosing another login there both lead back to this page,
        // with the texts still in its fields.
        notifications.AddObserver(*this, MoblieCarrierHelper::CloseLoginPage,
                                  [this] { ShowAgain(); });
        notifications.AddObserver(*this, MoblieCarrierHelper::SwitchOtherLogin,
                                  [this] { ShowAgain(); });
        OnClick(*closeButton, [this] { OnCancelLoginAction(); });
        OnClick(sendCodeButton->Button(), [this] { OnSendCodeButton(); });
        OnClick(*commitButton, [this] { OnCommitForm(); });
        OnClick(*agreeAlertOkButton, [this] { AgreeAlertOkAction(); });
        OnClick(*agreeAlertCancelButton, [this] { AgreeAlertCancelAction(); });
        privacyPolicyText->Set_TextLinkFuncCB(OnClickOpenLink);
        // The game asks for this agreement when it starts, so the player isn't asked again.
        agreeToggle->isOn = sdk::AgreementService::Service().IsAgreementAccepted();
        // Copies the entry into the lambda. The copy still refers to the node member of this view.
        // Hidden buttons get their action too, because the server's list may show them later.
        for (const OtherLogin& other : otherLogins_)
            OnClick(*other.button, [this, other] { OnOtherLogin(other); });
        // Updates the buttons when the server's list of login methods arrives, because the page may
        // have opened before.
        notifications.AddObserver(
            *this, sdk::NotificationSdkKeys::ServerConfigUpdated,
            [this](const sdk::AppServerConfig&) { ResetOtherLoginButtons(); });
    }

    void FirstShow() override {
        InnerAnalysis::ReportPageShow(LoginPage);
        // Sets the title, keyboard and containers, so the first style does not depend on how the
        // nodes were saved.
        SwitchPasswordPageStyle(false);
        // hasOneTap_ is set while the list of login methods is read. If the list with the carrier
        // arrives after the first frame, the login with one tap does not start by itself; the
        // player has to press its button.
        if (!hasOneTap_) return;
        InnerAnalysis::SaveReportButtonClick(LoginPage, "手机号一键登录",
                                             R"({"type":"手机号一键登录"})");
        // False, because the player has not pressed a button for this login.
        LoginByOneTap(false);
    }

    // Called when the server allows logins with one tap, through the mobile carrier. From then on,
    // this page is hidden when a login begins, and shown again if the login fails.
    void HideDuringOneTap() {
        // ResetOtherLoginButtons() calls this each time it finds the carrier in the list. The
        // exchange lets only the first call add the observers; otherwise each notification would
        // be handled several times.
        if (std::exchange(hasOneTap_, true)) return;
        NotificationCenter& notifications = NotificationCenter::Default();
        notifications.AddObserver(*this, AccountNotifications::WillInnerLogin,
                                  [this] { OnlyHide(); });
        notifications.AddObserver(*this, AccountNotifications::InnerLoginFailure,
                                  [this] { ShowAgain(); });
        notifications.AddObserver(*this, AccountNotifications::UserLoginFailure,
                                  [this] { ShowAgain(); });
    }

    // Hides the page, but keeps the texts of its input fields. Hide() clears them.
    void OnlyHide() { Object().SetActive(false); }
    void ShowAgain() {
        // A failure may be reported after another page was opened. Without this check, two pages
        // would be visible together.
        if (Controller().CurrentPage() == sdk::UILoginPageState::LoginSelectPage)
            Object().SetActive(true);
    }

    // Shows a button for each login method that the server has enabled.
    void ResetOtherLoginButtons() {
        // Starts from nothing, so a method that is missing from a newer list loses its button.
        hasOtherLogins_ = false;
        for (const OtherLogin& other : otherLogins_) other.button->Object().SetActive(false);
        for (const sdk::AppAuthItem& item : ServerConfig().AuthItems) {
            const OtherLogin* other =
                std::ranges::find(otherLogins_, item.Category, &OtherLogin::option);
            // Skips methods that are switched off and those without a button on this page. They
            // don't count for hasOtherLogins_, so a list with only such methods leaves the
            // container hidden.
            if (!item.Enable || other == std::end(otherLogins_)) continue;
            other->button->Object().SetActive(true);
            hasOtherLogins_ = true;
            if (item.Category == LoginOptions::MoblieCarrier) HideDuringOneTap();
        }
        // In the password style the container stays hidden even if the list arrives now.
        // SwitchPasswordPageStyle() shows it later, using hasOtherLogins_.
        otherLoginContaniner->SetActive(!IsPasswordPage() && hasOtherLogins_);
    }
    static const sdk::AppServerConfig& ServerConfig() {
        return sdk::ModuleRegister::Find<sdk::IRegisterConfiguration>()->ServerConfig();
    }

    // There is no separate flag for the style, so activating pwdContainer anywhere else would also
    // change what the commit, close and switch buttons do.
    bool IsPasswordPage() const { return pwdContainer->ActiveSelf(); }

    void SwitchPasswordPageStyle(bool isPassword) {
        title->text = isPassword ? "密码登录" : "手机号登录";
        // Mobile numbers in mainland China have 11 digits. The password style also takes other
        // kinds of account, so that limit must not apply there.
        phoneInputField->characterLimit = isPassword ? 0 : 11;
        phoneInputField->keyboard =
            isPassword ? engine::KeyboardType::Default : engine::KeyboardType::Phone;
        // The cast is not checked, so the placeholder of this field has to be a Text.
        static_cast<engine::Text&>(*phoneInputField->placeholder).text =
            isPassword ? "请输入账号" : "手机号注册/登录";
        codeContainer->SetActive(!isPassword);
        pwdContainer->SetActive(isPassword);
        // Matches OnCommitForm(), which asks for the agreement only in the code style.
        agreeContainer->SetActive(!isPassword);
        otherLoginContaniner->SetActive(!isPassword && hasOtherLogins_);
    }

    // Calls `action` if the player has accepted the agreement. Otherwise opens an alert that asks
    // the player to accept, and calls `action` when they do.
    void ShowAgreeAlertView(Action action) {
        if (agreeToggle->isOn) return action();
        // Replaces an action left over from an alert that the player cancelled.
        agreeOkAction_ = std::move(action);
        agreeAlertView->SetActive(true);
        InnerAnalysis::ReportPageShow(AgreementAlert);
    }
    void AgreeAlertOkAction() {
        InnerAnalysis::ReportButtonClick(AgreementAlert, "同意", "{}", false);
        // Also ticks the visible toggle, so later actions run without the alert.
        agreeToggle->SetOn(true);
        agreeAlertView->SetActive(false);
        // Empties the member before the call. The action can then store a new one through
        // ShowAgreeAlertView() without losing it, and it cannot run twice.
        if (const Action action = std::exchange(agreeOkAction_, nullptr)) action();
    }
    void AgreeAlertCancelAction() {
        InnerAnalysis::ReportButtonClick(AgreementAlert, "取消", "{}", false);
        // The stored action can stay: only the alert's OK button runs it, and the alert opens
        // again only after ShowAgreeAlertView() has stored a new action.
        agreeAlertView->SetActive(false);
    }

    void Warn(const InputField& field, const char* message) {
        // The field needs a QDInputFieldExtension on its node, because the result is used without
        // a check.
        field.Object().Get<QDInputFieldExtension>()->ShowError();
        toastUI.ShowWarning(message);
    }

    void OnSendCodeButton() {
        // Reported before the number is checked, so presses with a wrong number count too.
        InnerAnalysis::ReportButtonClick(LoginPage, "发送验证码", "{}", false);
        const std::string phone = AccountIn(*phoneInputField);
        if (!IsPhoneNumber(phone)) return Warn(*phoneInputField, "请正确填写手机号");
        // Captures the number by value. The alert may be answered long after this function has
        // returned, and the number sent has to be the one that was checked.
        ShowAgreeAlertView([=, this] {
            UIHandler().SendVerificationCode(phone, sdk::CodeCategory::Phone,
                                             sdk::CodeAction::Login,
                                             sendCodeButton->StatusCallback());
        });
    }

    void OnCommitForm() {
        const std::string account = AccountIn(*phoneInputField), code = Trimmed(*codeInputField);
        // Called separately in each style. In the code style it follows the checks, so a wrong
        // number or a short code is not reported as a login.
        const auto report = [&] {
            InnerAnalysis::ReportButtonClick(LoginPage, "登录",
                                             engine::JsonText({{"account", account}}), true);
        };
        // Account and password go to the handler without a check of their format here.
        if (IsPasswordPage()) {
            report();
            return UIHandler().LoginWithPassword(account, Trimmed(*pwdInputField));
        }
        if (!IsPhoneNumber(account)) return Warn(*phoneInputField, "请正确填写手机号");
        // "123" is refused and "1234" goes on to the server, which decides whether the code is
        // right.
        if (sdk::TovikStringUtils::Length(code) <= 3) return Warn(*codeInputField, "验证码错误");
        // Comes before the agreement, so the report is sent even if the player then cancels the
        // alert.
        report();
        ShowAgreeAlertView([=, this] { UIHandler().LoginWithCode(account, code); });
    }

    void OnOtherLogin(const OtherLogin& other) {
        // The password button is in the same table, so the server's list controls it too, but it
        // only changes the style. It leaves before the report below because the switch sends its
        // own.
        if (other.option == LoginOptions::Password) return OnPwdOrCodeSwitchAction();
        InnerAnalysis::ReportButtonClick(LoginPage, other.name,
                                         engine::JsonText({{"type", other.name}}), true);
        // Doesn't ask whether the player accepts the agreement, because the carrier's login page
        // asks this.
        if (other.option == LoginOptions::MoblieCarrier) return LoginByOneTap(true);
        ShowAgreeAlertView([this, option = LoginOptions::From(other.option)] {
            // Opens the page for the mini game instead of logging in. That page finds its
            // configuration by option.Name, passed as the page's extra text, and starts the login
            // itself.
            if (option.Provider == sdk::AccountProviders::WeChat && HasMiniGame(option))
                return Controller().OpenPage(
                    {sdk::UILoginPageState::MiniGameSyncPage, option.Name});
            UIHandler().LoginWithProviderOptions(option, true);
        });
    }
    void LoginByOneTap(bool isUIClick) {
        // If the login fails, the observers added by HideDuringOneTap() show the page again. They
        // exist by now, because the same step that makes the carrier's button visible adds them.
        OnlyHide();
        UIHandler().LoginWithProviderOptions(LoginOptions::From(LoginOptions::MoblieCarrier),
                                             isUIClick);
    }
    static bool HasMiniGame(const LoginOption& option) {
        const auto& items = ServerConfig().AuthItems;
        const auto item = std::ranges::find(items, option.Id, &sdk::AppAuthItem::Category);
        // A method that is not in the server's list has no mini game.
        return item != items.end() && item->EnableMiniGameSync;
    }

    void OnPwdOrCodeSwitchAction() {
        // Read before the switch, since the report describes the press in the old style. From the
        // password style, the button name says that codes come next, while "type" names the
        // password style being left.
        const bool isPassword = IsPasswordPage();
        InnerAnalysis::ReportButtonClick(
            LoginPage, isPassword ? "切换为验证码登录" : "切换为密码登录",
            isPassword ? R"({"type":"密码登录"})" : R"({"type":"验证码登录"})", true);
        SwitchPasswordPageStyle(!isPassword);
    }

    void OnCancelLoginAction() {
        // In the password style, the close button leads back to the code style. Only a press there
        // cancels the login.
        if (IsPasswordPage()) return SwitchPasswordPageStyle(false);
        InnerAnalysis::ReportButtonClick(LoginPage, "关闭", "{}", false);
        UIHandler().CloseUI();
    }

    static void OnClickOpenLink(const std::string& link) {
        // Treats unknown names as the child agreement, like TovikLinkText::OpenAgreement(), so the
        // report names the page that opens.
        const char* const name = link == "usage"     ? "用户协议"
                                 : link == "privacy" ? "隐私协议"
                                                     : "儿童隐私协议";
        InnerAnalysis::ReportButtonClick(LoginPage, name, "{}", false);
        // This function replaces the text's default handler, so it has to open the agreement
        // itself.
        TovikLinkText::OpenAgreement(link);
    }

    NODES(engine::Text, title);
    NODES(InputField, phoneInputField, codeInputField, pwdInputField);
    NODES(SceneObject, codeContainer, pwdContainer, agreeContainer, agreeAlertView,
          otherLoginContaniner);
    NODES(engine::Toggle, agreeToggle);
    NODES(TovikLinkText, privacyPolicyText);
    NODES(QDSmsCodeButtonTimerHandler, sendCodeButton);
    NODES(Button, closeButton, commitButton, agreeAlertOkButton, agreeAlertCancelButton,
          phoneLoginButton, appleLoginButton, wechatLoginButton, qqLoginButton, tapTapLoginButton,
          douyinLoginButton, pwdSwitchButton);
    // Searched by option when the server's list is read. A new login method needs an entry here as
    // well as a button among the nodes.
    const OtherLogin otherLogins_[7] = {
        {LoginOptions::MoblieCarrier, phoneLoginButton, "手机号一键登录"},
        {LoginOptions::Apple, appleLoginButton, "Apple登录"},
        {LoginOptions::WeChat, wechatLoginButton, "微信登录"},
        {LoginOptions::QQ, qqLoginButton, "QQ登录"},
        {LoginOptions::TapTap, tapTapLoginButton, "TapTap登录"},
        {LoginOptions::Douyin, douyinLoginButton, "抖音登录"},
        {LoginOptions::Password, pwdSwitchButton, "密码登录"},
    };

    // Kept so that a change of style can show or hide the container without reading the server's
    // list again.
    bool hasOtherLogins_ = false;
    // Never returns to false, even if a later list lacks the carrier, because the observers stay.
    bool hasOneTap_ = false;
    // The action that waits for the player's answer in the agreement alert.
    Action agreeOkAction_;
};
COMPONENT(SDKUINewLoginView);

}  // namespace
