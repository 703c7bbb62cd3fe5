// The login page with a phone number or email address, and a password or a verification code.
#include "engine/scene/component_call.h"
#include "engine/scene/component_type.h"
#include "ui/account/account_form.h"
#include "ui/account/login_controller.h"
#include "ui/account/record_list.h"

using engine::Button;
using engine::InputField;
using sdk::UILoginPageState;

namespace {

// Serves two login states with one prefab: PwdLoginPage asks for a password, any other state for a
// verification code. Show() activates the container for one of them, and OnLoginAction() reads the
// mode back from the containers, so exactly one must be active.
class SDKUIEmailOrPhonePwdView : public SDKUILoginBase {
  public:
    void Show(const sdk::LoginUIPage& page) override {
        const bool isPwd = page.PageState == UILoginPageState::PwdLoginPage;
        title->text = isPwd ? "密码登录" : "验证码登录";
        Form().Show();
        pwdContainer->SetActive(isPwd);
        // Each mode offers the button that leads to the other one.
        smsCodeViewButton->Object().SetActive(isPwd);
        verifyCodeContainer->SetActive(!isPwd);
        pwdViewButton->Object().SetActive(!isPwd);
        SDKUILoginBase::Show(page);
    }
    // Forgets the password and the code when the page is left, but keeps the account.
    void Hide() override {
        pwdInputField->SetText("");
        smsInputField->SetText("");
        SDKUILoginBase::Hide();
    }

  private:
    void Init() override {
        const auto opens = [this](const engine::Node<Button>& button, UILoginPageState state) {
            // The inner lambda copies `state` and `this`, as it is called long after Init() and
            // `opens` are gone.
            OnClick(*button, [this, state] { OpenPage(state); });
        };
        opens(retrieveButton, UILoginPageState::RetrievePage);
        opens(registerButton, UILoginPageState::RegisterPage);
        opens(smsCodeViewButton, UILoginPageState::CodeLoginPage);
        opens(pwdViewButton, UILoginPageState::PwdLoginPage);
        opens(backButton, UILoginPageState::LoginSelectPage);
        OnClickCloses(*closeButton);
        OnClick(*loginButton, [this] { OnLoginAction(); });
        OnClick(smsButton->Button(), [this] { OnSendSMSAction(); });

        recordScrollView->Handler = &UIHandler();
        // Connects both fields, although only one is visible, because Form() decides anew at each
        // use which one is needed.
        for (InputField* field : {phoneInputField.Get(), emailInputField.Get()})
            field->Object().Get<QDInputFieldExtension>()->onRecordButtonClick.Add(
                GetLife(), [this] { recordScrollView->Show(); });
        recordScrollView->onSelectRecord.Add(
            GetLife(), [this](const std::string& account) { Form().Field().SetText(account); });
        recordScrollView->onRemoveAllItem.Add(GetLife(), [this] { OnClearAccountInputField(); });
    }

    void FirstShow() override {
        const std::vector<std::string> accounts = UIHandler().GetAccounts();
        // Suggests the first account in the handler's list. Without any, the field starts empty
        // and offers no records.
        accounts.empty() ? OnClearAccountInputField() : Form().Field().SetText(accounts.front());
    }

    void OnClearAccountInputField() {
        Form().Field().SetText("");
        // Reaches QDInputFieldExtension::UpdateMeunItemRecord() by its name, so the string must
        // match the method's spelling. It turns off the button that opens the list of records,
        // which is empty at this point.
        engine::CallMethodBelow(Object(), "UpdateMeunItemRecord", false);
    }

    void OnLoginAction() {
        if (!IsAccountValid(Form())) return;
        // With an invalid password, the first condition fails after IsPasswordValid() has shown
        // its message. The second one then fails because the code container is inactive, so
        // nothing is sent. In code mode, the first condition already fails at the container, and
        // the password isn't checked.
        if (pwdContainer->ActiveSelf() && IsPasswordValid(*pwdInputField))
            UIHandler().LoginWithPassword(Form().Account(), Trimmed(*pwdInputField));
        else if (verifyCodeContainer->ActiveSelf() && IsCodeValid(*smsInputField))
            UIHandler().LoginWithCode(Form().Account(), Trimmed(*smsInputField));
    }

    void OnSendSMSAction() {
        // Needs no else branch, since IsAccountValid() itself tells the player what is wrong.
        if (IsAccountValid(Form()))
            UIHandler().SendVerificationCode(Form().Account(), sdk::CurrentCodeCategory(),
                                             sdk::CodeAction::Login, smsButton->StatusCallback());
    }

    AccountForm Form() const { return {*phoneInputField, *emailInputField}; }

    NODES(engine::Text, title);
    NODES(InputField, phoneInputField, emailInputField, pwdInputField, smsInputField);
    NODES(engine::SceneObject, pwdContainer, verifyCodeContainer);
    NODES(Button, retrieveButton, registerButton, loginButton, smsCodeViewButton, pwdViewButton,
          closeButton, backButton);
    NODES(QDSmsCodeButtonTimerHandler, smsButton);
    NODES(QDInputRecordScrollView, recordScrollView);
};
COMPONENT(SDKUIEmailOrPhonePwdView);

}  // namespace
