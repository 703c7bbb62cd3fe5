// What anyone may ask the player, over all that is open. The dialogs themselves are panels of the
// lobby; whoever asks needs to know none of them.
//
//   UIPopupTip::ShowTips("提示", "是否退出比赛？", [this] { Leave(); }, nullptr, true);
#pragma once

#include <functional>
#include <string>

class UIPopupTip {
  public:
    using Action = std::function<void()>;

    virtual ~UIPopupTip() = default;

    // A dialog that is open already asks the new question instead, and forgets the old actions. An
    // action comes before the dialog closes.
    static void ShowTips(std::string title, std::string content, Action onConfirm,
                         Action onCancel = nullptr, bool isShowCancel = false,
                         std::string confirmText = {});

  protected:
    struct Question {
        std::string title, content;
        Action onConfirm, onCancel;
        bool isShowCancel = false;
        std::string confirmText;  // none: the usual one
    };

    virtual void Ask(Question question) = 0;
};
