/*
 * Leads the player through binding a phone number or an email address. The main view switches
 * between three views: the plain form and the two steps of a required binding. The steps find the
 * main view among their parents, and use it to change views and to reach the SDK's handler. The
 * number typed in the first step is handed to the second, which keeps it for requesting and
 * submitting the code.
 */
#include "ui/account/bind_view.h"

#include "engine/scene/component_type.h"
#include "sdk/core/services.h"
#include "sdk/core/string_utils.h"

COMPONENT(SDKUINewBindPhoneView);
COMPONENT(SDKUINewPhoneView);
COMPONENT(SDKUIBindView);

using sdk::CodeAction;
using sdk::CodeCategory;
using sdk::TovikStringUtils;

namespace {

// The result is dereferenced without a check, so both steps must stay below an SDKUIBindView in
// the scene.
SDKUIBindView& MainBindView(const engine::Component& step) {
    return *step.Object().GetInParents<SDKUIBindView>();
}

}  // namespace

void SDKUINewBindPhoneView::OnCreated() {
    nextButton->onClick.Add(GetLife(), [this] { OnNextPageAction(); });
    backButton->onClick.Add(GetLife(), [this] { MainBindView(*this).Handler->CloseUI(); });
}

void SDKUINewBindPhoneView::OnNextPageAction() const {
    const std::string phone = AccountIn(*phoneInputField);
    // Opening the second step doesn't send a code yet. The player requests it there with a button.
    if (IsPhoneNumber(phone)) return MainBindView(*this).GotoNewSendSmsCodeView(phone);
    // The error frame stays until the field is selected or deselected, as both events set the
    // frame's color again.
    phoneInputField->Object().Get<QDInputFieldExtension>()->ShowError();
    ToastUI().ShowWarning(phone.empty() ? "请填写手机号" : "请正确填写手机号");
}

void SDKUINewPhoneView::OnCreated() {
    mainInputField->onChanged.Add(GetLife(),
                                  [this](const std::string& code) { OnCodeTyped(code); });
    sendCodeBtn->Button().onClick.Add(GetLife(), [this] { OnSendCodeAction(); });
    backButton->onClick.Add(GetLife(), [this] { MainBindView(*this).GotoNewBindPhoneView(); });
}

void SDKUINewPhoneView::SetContentPhoneNumber(const std::string& phone) {
    phoneNumber_ = phone;
    // Shows 13812345678 as 138******78. The number needs at least two digits, or the second
    // substr() would throw. OnNextPageAction() ensures this by passing on only what
    // IsPhoneNumber() accepts.
    contentText->text =
        "请输入短信验证码验证身份" + phone.substr(0, 3) + "******" + phone.substr(phone.size() - 2);
    mainInputField->text.clear();
    // Resets what a previous visit has left: the boxes become empty, the caret moves to the first
    // box, and the warning disappears.
    OnCodeTyped("");
}

void SDKUINewPhoneView::OnSendCodeAction() const {
    mainInputField->SetText("");  // makes room for the new code
    mainInputField->Focus();
    // The status callback controls the button: it is disabled while the code is being sent, counts
    // down after a success, and is usable again after a failure.
    MainBindView(*this).Handler->SendVerificationCode(phoneNumber_, CodeCategory::Phone,
                                                      CodeAction::LoginBindAccount,
                                                      sendCodeBtn->StatusCallback());
}

void SDKUINewPhoneView::OnCodeTyped(const std::string& code) {
    const int typed = TovikStringUtils::Length(code);
    // With six boxes and "482" typed, the first three boxes show 4, 8 and 2, the fourth shows the
    // caret, and the last two are empty. A complete code leaves no caret, because no box has the
    // index 6.
    for (int i = 0; i < numberBtn.Count(); ++i) {
        numberBtn[i].GetInChildren<engine::Text>(true)->text = i < typed ? code.substr(i, 1) : "";
        numberBtn[i].Find("caret")->SetActive(i == typed);
    }
    // The last digit submits the code. A shorter code hides the warning, so it disappears when the
    // player starts to correct a wrong code.
    if (typed == numberBtn.Count())
        OnAutoBindPhoneAction();
    else
        warnText->SetActive(false);
}

void SDKUINewPhoneView::OnAutoBindPhoneAction() {
    sendCodeBtn->SetEnabled(false);
    // The request can outlast this view, so the callback holds a reference that it can test,
    // instead of a plain `this`.
    const auto onFailure = [self = engine::Ref(this)](const sdk::ServiceError& error) {
        if (!self) return;
        const bool isWrong = error.Code == sdk::AccountSdkError::CodeWrong().Code;
        self->warnText->SetActive(isWrong);
        // Selects the wrong code, so that the next digit typed replaces it.
        if (isWrong) self->mainInputField->SelectAll();
        self->sendCodeBtn->SetEnabled(true);
    };
    MainBindView(*this).Handler->ForedBindAccountWithPhone(phoneNumber_, Trimmed(*mainInputField),
                                                           onFailure);
}

void SDKUIBindView::OnCreated() {
    closeButton->onClick.Add(GetLife(), [this] { Handler->CloseUI(); });
    // Ignores the second tap of a double tap. A code can only be used once, so the player would
    // read that it has expired instead of why the first request has failed.
    bindButton->onClick.Add(GetLife(), [this] {
        if (clicks_.Accept()) StartBinding();
    });
    sendCodeButton->Button().onClick.Add(GetLife(), [this] { SendSmsCode(); });
}

void SDKUIBindView::ShowOnly(engine::SceneObject& view) {
    // `view` must be one of these three. Otherwise, all of them would be hidden.
    for (engine::SceneObject* other :
         {oldBindView.Get(), &newBindPhoneView->Object(), &newSendCodeView->Object()})
        other->SetActive(other == &view);
}

void SDKUIBindView::RoloadBindPhoneUI(bool fored) {
    phoneBindTitle->SetActive(true);
    emailBindTitle->SetActive(false);
    pwdInputField->Object().SetActive(!sdk::IsMainland());
    Form().Show();
    closeButton->Object().SetActive(!fored);
    ShowOnly(*oldBindView);
    // Has to follow ShowOnly(*oldBindView), because it replaces the plain form with the first
    // step. Outside mainland China, `fored` only hides the close button.
    if (fored && sdk::IsMainland()) GotoNewBindPhoneView();
}

void SDKUIBindView::ReloadBindEmailUI() {
    // Has to come first, since it sets the titles for a phone number, which are then swapped.
    RoloadBindPhoneUI(false);
    phoneBindTitle->SetActive(false);
    emailBindTitle->SetActive(true);
}

void SDKUIBindView::GotoNewBindPhoneView() {
    ShowOnly(newBindPhoneView->Object());
}
void SDKUIBindView::GotoNewSendSmsCodeView(const std::string& phone) {
    newSendCodeView->SetContentPhoneNumber(phone);
    ShowOnly(newSendCodeView->Object());
}

void SDKUIBindView::SendSmsCode() {
    if (!IsAccountValid(Form())) return;
    CodeAction action = CodeAction::LoginBindAccount;
    if (!sdk::IsMainland()) {
        const auto profile = sdk::ModuleRegister::Find<sdk::IRegisterAccountService>()->Profile();
        // Outside mainland China, a guest gets GuestBindEmail. Any other player, also one without
        // a profile, gets ConfirmEmail.
        action =
            profile && profile->IsGuest ? CodeAction::GuestBindEmail : CodeAction::ConfirmEmail;
    }
    Handler->SendVerificationCode(Form().Account(), sdk::CurrentCodeCategory(), action,
                                  sendCodeButton->StatusCallback());
}

void SDKUIBindView::StartBinding() {
    const std::string account = Form().Account(), code = Trimmed(*codeInputField);
    // Stops at the first invalid input, so that the player sees one message at a time: account,
    // password, then code.
    if (!IsAccountValid(Form())) return;
    if (!sdk::IsMainland() && !IsPasswordValid(*pwdInputField)) return;
    if (!IsCodeValid(*codeInputField)) return;
    if (!sdk::IsMainland())
        Handler->BindAccountWithEmail(account, Trimmed(*pwdInputField), code);
    else if (Handler->IsForedBindPhone())
        Handler->ForedBindAccountWithPhone(account, code);
    else
        Handler->BindAccountWithPhone(account, code);
}
