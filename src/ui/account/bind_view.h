// The pages that bind a phone number or an email address to an account. If a login requires a phone
// number, it is bound in two steps. Going back from the first step cancels the login.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "ui/account/account_form.h"

class SDKUIBindView;

// The first step, in which the player enters the phone number.
class SDKUINewBindPhoneView : public engine::BoundComponent {
  public:
    void OnCreated() override;

  private:
    void OnNextPageAction() const;

    NODES(engine::InputField, phoneInputField);
    NODES(engine::Button, nextButton, backButton);
};

// The second step, in which the player enters the code that was sent to the phone. A complete code
// is submitted automatically.
class SDKUINewPhoneView : public engine::BoundComponent {
  public:
    void SetContentPhoneNumber(const std::string& phone);
    void OnCreated() override;

  private:
    void OnSendCodeAction() const;
    void OnCodeTyped(const std::string& code);
    void OnAutoBindPhoneAction();

    NODES(engine::InputField, mainInputField);  // covers the boxes, which show its characters
    NODES(engine::Text, contentText);
    NODES(engine::SceneObject, warnText);
    NODES(QDSmsCodeButtonTimerHandler, sendCodeBtn);
    NODES(engine::Button, backButton);
    NODE_LIST(engine::SceneObject, numberBtn);
    std::string phoneNumber_;
};

class SDKUIBindView : public engine::BoundComponent {
  public:
    sdk::IBindViewUIHandler* Handler = nullptr;

    void RoloadBindPhoneUI(bool fored);
    void ReloadBindEmailUI();
    void GotoNewBindPhoneView();
    void GotoNewSendSmsCodeView(const std::string& phone);

    void OnCreated() override;

  private:
    void StartBinding();
    void SendSmsCode();
    void ShowOnly(engine::SceneObject& view);
    AccountForm Form() const { return {*phoneInputField, *emailInputField}; }

    NODES(engine::SceneObject, phoneBindTitle, emailBindTitle, oldBindView);
    NODES(engine::Button, closeButton, bindButton);
    NODES(QDSmsCodeButtonTimerHandler, sendCodeButton);
    NODES(engine::InputField, phoneInputField, emailInputField, pwdInputField, codeInputField);
    NODES(SDKUINewBindPhoneView, newBindPhoneView);
    NODES(SDKUINewPhoneView, newSendCodeView);
};
