// The page on which players bind a phone number or an email address to their account
// (SDKUIBindView). If a login requires a phone number, the page has two steps, each with a view of
// its own. The back button of the first step cancels the login.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "ui/account/account_form.h"
#include "ui/widgets/double_click_filter.h"

class SDKUIBindView;

// The first step of a required binding: the player enters the phone number.
class SDKUINewBindPhoneView : public engine::BoundComponent {
  public:
    void OnCreated() override;

  private:
    void OnNextPageAction() const;

    NODES(engine::InputField, phoneInputField);
    NODES(engine::Button, nextButton, backButton);
};

// The second step of a required binding: the player enters the code that was sent to the phone.
// When the code is complete, it is submitted automatically.
class SDKUINewPhoneView : public engine::BoundComponent {
  public:
    void SetContentPhoneNumber(const std::string& phone);
    void OnCreated() override;

  private:
    void OnSendCodeAction() const;
    void OnCodeTyped(const std::string& code);
    void OnAutoBindPhoneAction();

    // The player types the whole code into this field. `numberBtn` shows its digits.
    NODES(engine::InputField, mainInputField);
    NODES(engine::Text, contentText);
    NODES(engine::SceneObject, warnText);
    NODES(QDSmsCodeButtonTimerHandler, sendCodeBtn);
    NODES(engine::Button, backButton);
    NODE_LIST(engine::SceneObject, numberBtn);  // boxes that each show one digit of the code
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
    DoubleClickFilter clicks_;
};
