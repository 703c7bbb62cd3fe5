/*
 * Collects a name and an identity card number, checks the number's length and hands both to
 * RealnameAuthImpl. A commit locks the form; the answer arrives in callbacks, which show a message
 * or call OnSuccessAuth(), and the form is then unlocked. RealnameAuthImpl starts as null, so it
 * must be set before a button is tapped.
 */
#include "ui/account/realname_view.h"

#include "engine/scene/component_type.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/inner_analysis.h"
#include "sdk/core/string_utils.h"
#include "ui/account/messages.h"

COMPONENT(SDKUIComplianceView);

using sdk::InnerAnalysis;

namespace {

constexpr const char* RealnamePage = "实名认证";

}  // namespace

void SDKUIComplianceView::OnCreated() {
    commitButton->Object().Get<engine::Button>()->onClick.Add(GetLife(),
                                                              [this] { OnCommitAction(); });
    switchButton->onClick.Add(GetLife(), [this] { OnSwitchAction(); });
    InnerAnalysis::ReportPageShow(RealnamePage);
}

// Hides the switch button too, so that the account can't be changed while its check is running.
void SDKUIComplianceView::SetLocked(bool isLocked) {
    commitButton->isLocked = isLocked;
    nameInputField->interactable = idInputField->interactable = !isLocked;
    buttonText->text = isLocked ? "认证中..." : "提交验证";
    switchButton->Object().SetActive(!isLocked);
}

void SDKUIComplianceView::OnCommitAction() {
    const std::string name = Trimmed(*nameInputField), id = Trimmed(*idInputField);
    InnerAnalysis::ReportButtonClick(RealnamePage, "提交验证", "{}", true);
    // With 17 characters, for example, the page marks the field and sends no request.
    if (sdk::TovikStringUtils::Length(id) != 18) {
        idInputField->Object().Get<QDInputFieldExtension>()->ShowError();
        return ToastUI().ShowWarning("请输入正确的身份证号码");
    }
    // Must come before CommitInfoAuth(): if that call ran its callbacks at once, locking
    // afterwards would leave the form locked.
    SetLocked(true);
    RealnameAuthImpl->CommitInfoAuth(
        name, id,
        {.Owner = GetLife(),
         .OnSuccessCallable =
             [this](const sdk::RealnameCerResult& result) {
                 InnerAnalysis::ReportButtonClickResClear(200, engine::WriteRecord(result));
                 // A request that succeeds can still carry a failed authentication, so the status
                 // decides.
                 if (result.NppaStatus() == sdk::RealnameCerType::Failed)
                     ToastUI().ShowWarning("认证失败");
                 else
                     RealnameAuthImpl->OnSuccessAuth();
             },
         .OnFailureCallable =
             [](const sdk::ServiceError& error) {
                 ToastUI().ShowWarning(
                     fmt::format("认证失败：[{}] {}", error.Code, ForPlayers(error.Message)));
                 InnerAnalysis::ReportButtonClickResClear(error.Code, error.Message);
             },
         .OnFinallyCallable = [this] { SetLocked(false); }});
}

void SDKUIComplianceView::OnSwitchAction() {
    InnerAnalysis::ReportButtonClick(RealnamePage, "切换账号", "{}", false);
    RealnameAuthImpl->SwitchOtherAccount();
}
