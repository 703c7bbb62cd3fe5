// Components for the forms of the SDK: input fields, the button that requests a code and counts
// down until it can be pressed again, and the button that submits the form.
#pragma once

#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "sdk/account/account_ui.h"

// Adds buttons to the InputField on its node: clear the text, list earlier accounts, show or hide
// the password. The frame's colour shows the focus and mistakes.
class QDInputFieldExtension : public engine::Component {
  public:
    bool enableClear = false, enableRecord = false, enableEye = false;
    engine::Ref<engine::Button> clearButton, recordButton, openEyeButton, closeEyeButton;
    engine::Color normalColor, selectedColor, tipsColor;

    engine::Signal<> onRecordButtonClick;

    void ShowMistake();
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

    engine::InputField* inputField_ = nullptr;  // on the same node
};

// Placed on the button that requests a code.
class QDSmsCodeButtonTimerHandler : public engine::Component {
  public:
    engine::Ref<engine::Text> smsText;
    int timerSeconds = 60;
    std::string countingText = "{0}s";
    std::string sendingText;  // empty: the SDK's default text
    std::string look = "quiet";

    // Returns a callback that shows the progress of a request on the button.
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
    std::string smsTextValue_;  // the label while the button can be pressed
    double endsAt_ = 0;         // as Clock::RealTime(); 0: no countdown
};

// Submits a form. Can be pressed once all visible fields are filled. The return key moves the focus
// to the next field; in the last one it presses this button.
class CommitButton : public engine::Component {
  public:
    std::vector<engine::Ref<engine::InputField>> inputFields;  // in the order of the form
    std::string look = "main";
    bool isLocked = false;

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(CommitButton, (engine::Component), (inputFields, look), (), ())

  private:
    void LeaveField(std::size_t index);
};

// Keeps the text of all these fields the same.
class QDInputFieldSyncValueChangeHandler : public engine::Component {
  public:
    std::vector<engine::Ref<engine::InputField>> inputFields;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(QDInputFieldSyncValueChangeHandler, (engine::Component), (inputFields), (),
                         ())
};

// Replaces the sprite of the Image on its node with TovikCustomRes/<ImgName>.png, if the game has
// this file.
class QDUIImageReplaceHanlder : public engine::Component {
  public:
    std::string ImgName;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(QDUIImageReplaceHanlder, (engine::Component), (ImgName), (), ())
};

// Enables or disables a button. A disabled one is grey, an enabled one has the given look.
void SetUsable(engine::Button& button, bool isUsable, std::string_view look);

// Returns the field's text without leading and trailing spaces.
std::string Trimmed(const engine::InputField& field);
