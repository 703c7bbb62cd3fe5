// The login page that registers a new account, or replaces a forgotten password.
#include "engine/scene/component_type.h"
#include "ui/account/account_form.h"
#include "ui/account/login_controller.h"

using engine::Button;
using engine::InputField;

namespace {

// One page serves both purposes. Show() stores the purpose in isRegister_ and switches between two
// sets of containers and buttons, while the account fields are shared. Each purpose has its own
// password and code fields, so a handler must read the set that belongs to it.
class SDKUIRegisterAndRetrieveView : public SDKUILoginBase {
  public:
    void Show(const sdk::LoginUIPage& page) override {
        // Every state other than RegisterPage shows the page for a forgotten password.
        isRegister_ = page.PageState == sdk::UILoginPageState::RegisterPage;
        title->text = isRegister_ ? "注册账号" : "找回密码";
        Form().Show();
        for (const auto* node : {&pwdContainer, &verifyCodeContainer})
            (*node)->SetActive(isRegister_);
        for (const auto* node : {&newPwdContainer, &retrieveVCodeContainer})
            (*node)->SetActive(!isRegister_);
        registerButton->Object().SetActive(isRegister_);
        retrieveButton->Object().SetActive(!isRegister_);
        SDKUILoginBase::Show(page);
    }
    // Empties the password and code fields of both purposes, so that the next Show() doesn't
    // present what was typed before. The phone and email fields are not emptied here.
    void Hide() override {
        for (const auto* field :
             {&pwdInputField, &newPwdInputField, &smsInputField, &retSmsInputField})
            (*field)->SetText("");
        SDKUILoginBase::Hide();
    }

  private:
    void Init() override {
        OnClickCloses(*closeButton);
        OnClick(*backButton, [this] { OpenPage(sdk::UILoginPageState::PwdLoginPage); });
        OnClick(*registerButton, [this] { OnRegisterAction(); });
        OnClick(*retrieveButton, [this] { OnRetrieveAction(); });
        // Both buttons can share a handler, because OnSendSmsAction() picks the purpose from
        // isRegister_.
        for (const auto* button : {&smsButton, &retSmsButton})
            OnClick((*button)->Button(), [this] { OnSendSmsAction(); });
    }

    void OnRegisterAction() {
        // The checks run from left to right and stop at the first that fails; then nothing is
        // sent.
        if (IsAccountValid(Form()) && IsPasswordValid(*pwdInputField) &&
            IsCodeValid(*smsInputField))
            UIHandler().RegisterAndLogin(Form().Account(), Trimmed(*pwdInputField),
                                         Trimmed(*smsInputField));
    }
    void OnRetrieveAction() {
        if (IsAccountValid(Form()) && IsPasswordValid(*newPwdInputField) &&
            IsCodeValid(*retSmsInputField))
            UIHandler().RetrievePassword(Form().Account(), Trimmed(*newPwdInputField),
                                         Trimmed(*retSmsInputField), sdk::CurrentCodeCategory());
    }
    void OnSendSmsAction() {
        // Checks the account alone, because the player can ask for a code before entering a
        // password.
        if (!IsAccountValid(Form())) return;
        // The action must fit the page: Signup when registering, ChangePassword otherwise. The
        // status goes to the button of the same set, since the other one is hidden.
        UIHandler().SendVerificationCode(
            Form().Account(), sdk::CurrentCodeCategory(),
            isRegister_ ? sdk::CodeAction::Signup : sdk::CodeAction::ChangePassword,
            (isRegister_ ? smsButton : retSmsButton)->StatusCallback());
    }

    AccountForm Form() const { return {*phoneInputField, *emailInputField}; }

    NODES(engine::Text, title);
    NODES(InputField, phoneInputField, emailInputField, pwdInputField, newPwdInputField,
          smsInputField, retSmsInputField);
    NODES(engine::SceneObject, pwdContainer, newPwdContainer, verifyCodeContainer,
          retrieveVCodeContainer);
    NODES(Button, closeButton, backButton, registerButton, retrieveButton);
    NODES(QDSmsCodeButtonTimerHandler, smsButton, retSmsButton);

    bool isRegister_ = true;
};
COMPONENT(SDKUIRegisterAndRetrieveView);

}  // namespace
