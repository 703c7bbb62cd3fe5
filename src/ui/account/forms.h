// Components for the forms on the SDK's pages: additions to input fields, the button that requests
// a verification code, and the button that submits a form.
#pragma once

#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "sdk/account/account_ui.h"

// Adds up to three buttons to the InputField on the same node: to clear the text, to list the saved
// accounts, and to show or hide the password. The colour of the field's frame shows whether the
// field has the focus or its text is invalid.
class QDInputFieldExtension : public engine::Component {
  public:
    bool enableClear = false, enableRecord = false, enableEye = false;
    engine::Ref<engine::Button> clearButton, recordButton, openEyeButton, closeEyeButton;
    engine::Color normalColor, selectedColor, tipsColor;

    engine::Signal<> onRecordButtonClick;

    void ShowError();
    void UpdateMeunItemRecord(bool isRecordEnabled);

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(QDInputFieldExtension, (engine::Component),
                         (enableClear, enableRecord, enableEye, clearButton, recordButton,
                          openEyeButton, closeEyeButton, normalColor, selectedColor, tipsColor,
                          UpdateMeunItemRecord),
                         (), ())

  private:
    void ShowFrame(engine::Color color);
    void SetContentType(engine::ContentType type);

    engine::InputField* inputField_ = nullptr;
};

// Belongs on the button that requests a verification code. After a request, the button shows a
// countdown, during which it cannot be pressed.
class QDSmsCodeButtonTimerHandler : public engine::Component {
  public:
    engine::Ref<engine::Text> smsText;
    int timerSeconds = 60;
    std::string countingText = "{0}s";
    std::string sendingText;  // label during the request; empty: the SDK's default text
    std::string look = "quiet";

    // Returns a callback that shows the progress of the request on this button. Pass it to
    // ILoginUIHandler::SendVerificationCode().
    std::function<void(sdk::SendCodeStatus)> StatusCallback();
    void SendingStatus();
    void StartTimer();
    void ResetTimer();
    void SetEnabled(bool isEnabled);
    engine::Button& Button() const { return *Object().Get<engine::Button>(); }

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(QDSmsCodeButtonTimerHandler, (engine::Component),
                         (smsText, timerSeconds, countingText, sendingText, look), (), ())

  private:
    std::string smsTextValue_;  // label of the button while it can be pressed
    double endsAt_ = 0;         // end of the countdown, as Clock::RealTime(); 0: no countdown
};

// Belongs on the button that submits a form. The button can only be pressed when all visible fields
// are filled. The return key moves the focus to the next field. In the last field, it presses the
// button.
class CommitButton : public engine::Component {
  public:
    std::vector<engine::Ref<engine::InputField>> inputFields;  // in the order of the form
    std::string look = "main";
    bool isLocked = false;  // disables the button, for example during a request

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(CommitButton, (engine::Component), (inputFields, look), (), ())

  private:
    void LeaveField(std::size_t index);
};

// Keeps the texts of several input fields equal: when the player changes one field, copies its text
// to the others.
class QDInputFieldSyncValueChangeHandler : public engine::Component {
  public:
    std::vector<engine::Ref<engine::InputField>> inputFields;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(QDInputFieldSyncValueChangeHandler, (engine::Component), (inputFields), (),
                         ())
};

// Lets the game replace an image of the SDK: if the file TovikCustomRes/<ImgName>.png exists, shows
// it in the Image on the same node.
class QDUIImageReplaceHanlder : public engine::Component {
  public:
    std::string ImgName;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(QDUIImageReplaceHanlder, (engine::Component), (ImgName), (), ())
};

// Enables or disables a button. `look` is the style of the enabled button (button_look.h); a
// disabled button is grey.
void SetUsable(engine::Button& button, bool isUsable, std::string_view look);

// Returns the field's text without leading and trailing spaces.
std::string Trimmed(const engine::InputField& field);
