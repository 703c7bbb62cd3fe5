// What the forms of the SDK are made of: fields that can be cleared and read, the button that sends
// a code and counts until it may be pressed again, and the one that commits the form.
#pragma once

#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "sdk/account/account_ui.h"

// On an InputField. Its frame shows who has the keyboard, and mistakes.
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

    engine::InputField* inputField_ = nullptr;  // of the same node
};

// On the button that sends a code.
class QDSmsCodeButtonTimerHandler : public engine::Component {
  public:
    engine::Ref<engine::Text> smsText;
    int timerSeconds = 60;
    std::string countingText = "{0}s";
    std::string sendingText;  // none: the SDK's own
    std::string look = "quiet";

    // Follows a request to send one.
    std::function<void(sdk::SendCodeStatus)> Following();
    void SendingStatus();
    void StartTimer();
    void ResetTimer();
    void SetPressable(bool isPressable);
    engine::Button& Button() const { return *Object().Get<engine::Button>(); }

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(QDSmsCodeButtonTimerHandler, (engine::Component),
                         (smsText, timerSeconds, countingText, sendingText, look), (), ())

  private:
    std::string smsTextValue_;  // while it may be pressed
    double endsAt_ = 0;         // in the time of the world; 0: it does not count
};

// Can be pressed once all the fields that show are filled. The return key leads from one of them to
// the next, and from the last one here.
class CommitButton : public engine::Component {
  public:
    std::vector<engine::Ref<engine::InputField>> inputFields;  // in their order
    std::string look = "main";
    bool isLocked = false;

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(CommitButton, (engine::Component), (inputFields, look), (), ())

  private:
    void LeaveField(std::size_t index);
};

// Fields in which the same is typed: what is changed in one changes in all.
class QDInputFieldSyncValueChangeHandler : public engine::Component {
  public:
    std::vector<engine::Ref<engine::InputField>> inputFields;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(QDInputFieldSyncValueChangeHandler, (engine::Component), (inputFields), (),
                         ())
};

// On an Image for which a game may bring a picture of its own, below TovikCustomRes.
class QDUIImageReplaceHanlder : public engine::Component {
  public:
    std::string ImgName;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(QDUIImageReplaceHanlder, (engine::Component), (ImgName), (), ())
};

// Whether it can be pressed; what cannot is grey. The look is the one that it has else.
void SetUsable(engine::Button& button, bool isUsable, std::string_view look);

// What was typed, without blanks around it.
std::string Trimmed(const engine::InputField& field);
