// The pages on which a phone number or an address is bound to an account. A login that needs a
// phone number asks for it in two steps; whoever goes back from the first is not logged in.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "ui/account/account_form.h"

class SDKUIBindView;

// The first step: the number.
class SDKUINewBindPhoneView : public engine::BoundComponent {
  public:
    void OnCreated() override;

  private:
    void OnNextPageAction() const;

    NODES(engine::InputField, phoneInputField);
    NODES(engine::Button, nextButton, backButton);
};

// The second: the code that was sent there. It goes off by itself once it is whole.
class SDKUINewPhoneView : public engine::BoundComponent {
  public:
    void SetContentPhoneNumber(const std::string& phone);
    void OnCreated() override;

  private:
    void OnSendCodeAction() const;
    void OnCodeTyped(const std::string& code);
    void OnAutoBindPhoneAction();

    NODES(engine::InputField, mainInputField);  // over the boxes, which show its letters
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
