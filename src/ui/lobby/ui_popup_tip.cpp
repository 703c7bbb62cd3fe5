// A dialog with a title, a message, and buttons to confirm or cancel.
#include "engine/ui/text.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/messages.h"

namespace {

struct UIPopupTipProperties : UIViewProperties {
    NODES(engine::Text, title, contentInfo, confirmText);
    NODES(engine::Button, cancle, confirm);
};

class UIPopupTipPanel : public UIViewBehaviour<UIPopupTip, UIPopupTipProperties> {
  public:
    void ShowTips(std::string title, std::string content, Callback onConfirm, Callback onCancel,
                  bool isShowCancel, std::string confirmText) {
        question_ = {std::move(title),    std::move(content), std::move(onConfirm),
                     std::move(onCancel), isShowCancel,       std::move(confirmText)};
        isReplaced_ = true;
        State() == UIState::Open ? InternalShow() : Open();
    }

  private:
    struct Question {
        std::string title, content;
        Callback onConfirm, onCancel;
        bool isShowCancel = false;
        std::string confirmText;  // empty: the default label
    };

    void Bind() override {
        BindingClick(Nodes().confirm, Sfx::General, [this] { Answer(&Question::onConfirm); });
        BindingClick(Nodes().cancle, Sfx::Back, [this] { Answer(&Question::onCancel); });
    }
    void Internal_Initialize() override {
        HoldNotices();
        InternalShow();
    }

    void InternalShow() {
        Nodes().title->text = question_.title;
        Nodes().contentInfo->text = question_.content;
        Nodes().cancle->Object().SetActive(question_.isShowCancel);
        Nodes().confirmText->text = question_.confirmText.empty() ? "确认" : question_.confirmText;
    }

    void Answer(Callback Question::*chosen) {
        isReplaced_ = false;
        // The callback may call ShowTips() again, which replaces question_. So the callback is
        // copied before it is called, and the panel stays open for the new question.
        if (const Callback action = question_.*chosen) action();
        if (!isReplaced_) Close();
    }

    Question question_;
    bool isReplaced_ = false;
};
PANEL(UIPopupTipPanel, ShowTips);

}  // namespace
