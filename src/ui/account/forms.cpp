/*
 * Provides the behavior that input fields and buttons of the account pages have in common. Events
 * of a field or button are handled at once, while whatever depends on the current text, flags or
 * time is brought up to date in OnFrame(). The button for verification codes goes from sending to
 * a countdown and back to ready, driven by the callback from StatusCallback(). It shares
 * SetUsable() with the commit button, which is enabled once the visible fields are filled.
 */
#include "ui/account/forms.h"

#include <boost/algorithm/string/trim.hpp>

#include "assets/asset_db.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/text/text_pattern.h"
#include "ui/framework/ui_mgr.h"
#include "ui/widgets/button_look.h"

using engine::ContentType;

COMPONENT(QDInputFieldExtension);
COMPONENT(QDSmsCodeButtonTimerHandler);
COMPONENT(CommitButton);
COMPONENT(QDInputFieldSyncValueChangeHandler);
COMPONENT(QDUIImageReplaceHanlder);

std::string Trimmed(const engine::InputField& field) {
    return boost::algorithm::trim_copy(field.text);
}

void SetUsable(engine::Button& button, bool isUsable, std::string_view look) {
    // Makes it cheap to call this in each frame, as CommitButton does. A different `look` alone
    // changes nothing until the button is next enabled or disabled.
    if (button.interactable == isUsable) return;
    button.interactable = isUsable;
    button.disabledColor = {};
    SetButtonLook(button, isUsable ? look : "off");
}

void QDInputFieldExtension::OnCreated() {
    // The component must be on the same object as the input field, since OnFrame() uses the
    // pointer without a check.
    inputField_ = Object().Get<engine::InputField>();
    inputField_->onSelected.Add(GetLife(), [this] { ShowFrame(selectedColor); });
    inputField_->onDeselected.Add(GetLife(), [this] { ShowFrame(normalColor); });
    clearButton->onClick.Add(GetLife(), [this] {
        inputField_->SetText("");
        inputField_->Focus();
    });
    recordButton->onClick.Add(GetLife(), [this] { onRecordButtonClick.Call(); });
    // The eye shows the present state, not the effect of a tap: the open eye is visible while the
    // text is readable, and tapping it hides the text.
    openEyeButton->onClick.Add(GetLife(), [this] { SetContentType(ContentType::Password); });
    closeEyeButton->onClick.Add(GetLife(), [this] { SetContentType(ContentType::Standard); });
}

void QDInputFieldExtension::SetContentType(ContentType type) {
    inputField_->contentType = type;
    inputField_->Focus();
}

void QDInputFieldExtension::OnFrame() {
    const bool isHidden = inputField_->contentType == ContentType::Password;
    clearButton->Object().SetActive(enableClear && !inputField_->text.empty());
    recordButton->Object().SetActive(enableRecord);
    openEyeButton->Object().SetActive(enableEye && !isHidden);
    closeEyeButton->Object().SetActive(enableEye && isHidden);
}

void QDInputFieldExtension::UpdateMeunItemRecord(bool isRecordEnabled) {
    // Only sets the flag. The next OnFrame() shows or hides the button.
    enableRecord = isRecordEnabled;
}

void QDInputFieldExtension::ShowError() {
    ShowFrame(tipsColor);
}

void QDInputFieldExtension::ShowFrame(engine::Color color) {
    Object().Get<engine::Image>()->borderColor = color;
}

void QDInputFieldSyncValueChangeHandler::OnCreated() {
    for (const auto& field : inputFields)
        field->onChanged.Add(GetLife(), [this](const std::string& text) {
            // Includes the field that has changed, which already contains the text.
            for (const auto& other : inputFields) other->SetText(text);
        });
}

void QDUIImageReplaceHanlder::OnCreated() {
    // For the name "logo", this is TovikCustomRes/logo.png. If there is no such asset, the image
    // of the prefab stays.
    const std::string path = "TovikCustomRes/" + ImgName + ".png";
    const std::string url = fmt::format("{}{}", AssetIndex::protocolSep, path);
    if (!AssetsManager::DB().AssetExists(url)) return;
    UIMgr::SetSprite(*Object().Get<engine::Image>(), path);
}

void QDSmsCodeButtonTimerHandler::OnCreated() {
    // Keeps the original label, because the countdown overwrites it and ResetTimer() needs it
    // back.
    smsTextValue_ = smsText->text;
}

std::function<void(sdk::SendCodeStatus)> QDSmsCodeButtonTimerHandler::StatusCallback() {
    return [self = engine::Ref(this)](sdk::SendCodeStatus status) {
        if (!self) return;  // the page was closed meanwhile
        if (status == sdk::SendCodeStatus::Sending) self->SendingStatus();
        if (status == sdk::SendCodeStatus::Finished) self->StartTimer();
        if (status == sdk::SendCodeStatus::Failure) self->ResetTimer();
    };
}

void QDSmsCodeButtonTimerHandler::SetEnabled(bool isEnabled) {
    SetUsable(Button(), isEnabled, look);
}

void QDSmsCodeButtonTimerHandler::SendingStatus() {
    // Zero means that no countdown is running. OnFrame() then leaves the label alone, so the text
    // set below stays.
    endsAt_ = 0;
    // Empties the input field that contains this button, and moves the focus there, so that the
    // player can type the new code.
    if (auto* const field = Object().GetInParents<engine::InputField>()) {
        field->SetText("");
        field->Focus();
    }
    SetEnabled(false);
    smsText->text =
        sendingText.empty() ? sdk::Localized("account.login.sending.code.title") : sendingText;
}

void QDSmsCodeButtonTimerHandler::StartTimer() {
    SetEnabled(false);
    // A second Finished doesn't prolong a running countdown. SendingStatus() sets the end to zero,
    // so a newly sent code starts a full one.
    if (endsAt_ == 0) endsAt_ = engine::Clock::RealTime() + timerSeconds;
    // Shows the first number at once instead of in the next frame.
    OnFrame();
}

void QDSmsCodeButtonTimerHandler::ResetTimer() {
    endsAt_ = 0;
    SetEnabled(true);
    smsText->text = smsTextValue_;
}

// Updates the countdown on the button. It counts in real time, so that it also runs while the page
// is hidden or the game is paused.
void QDSmsCodeButtonTimerHandler::OnFrame() {
    if (endsAt_ == 0) return;
    // Rounds up, so that the button isn't released early: with 59.7 seconds left it shows 60, with
    // 0.5 it shows 1, and only at 0 is it reset.
    const int seconds = static_cast<int>(std::ceil(endsAt_ - engine::Clock::RealTime()));
    if (seconds <= 0) return ResetTimer();
    smsText->text = engine::FillPattern(countingText, {std::to_string(seconds)});
}

void CommitButton::OnCreated() {
    for (std::size_t i = 0; i < inputFields.size(); ++i)
        inputFields[i]->onSubmit.Add(GetLife(), [this, i](const std::string&) { LeaveField(i); });
}

void CommitButton::LeaveField(std::size_t index) {
    // Skips fields that are hidden. If the second of three is hidden, submitting the first moves
    // the focus to the third, and submitting the third clicks the button.
    while (++index < inputFields.size())
        if (inputFields[index]->IsLive()) return inputFields[index]->Focus();
    // The text may have changed since the last frame, so the button is updated before it is
    // clicked.
    OnFrame();
    Object().Get<engine::Button>()->Click();
}

void CommitButton::OnFrame() {
    // Hidden fields may be empty, as the player can't fill them. With no fields at all, only
    // `isLocked` decides.
    const bool isFilled = std::ranges::none_of(
        inputFields, [](const auto& field) { return field->IsLive() && field->text.empty(); });
    SetUsable(*Object().Get<engine::Button>(), isFilled && !isLocked, look);
}
