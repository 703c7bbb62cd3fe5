#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/framework/dialogs.h"
#include "ui/framework/ui_mgr.h"

namespace {

struct UIPopupTipProperties : UIViewProperties {
    engine::Ref<engine::Text> title, contentInfo, confirmText;
    engine::Ref<engine::Button> cancle, confirm;
    BOOST_DESCRIBE_CLASS(UIPopupTipProperties, (UIViewProperties),
                         (title, contentInfo, confirmText, cancle, confirm), (), ())
};
COMPONENT(UIPopupTipProperties);

class UIPopupTipPanel : public UIViewBehaviour<UIPopupTipPanel, UIPopupTipProperties>,
                        public UIPopupTip {
    void Ask(Question question) override {
        question_ = std::move(question);
        isNew_ = true;
        State() == UIState::Open ? InternalShow() : Open();
    }

    void Internal_Initialize() override {
        if (!IsInit()) {
            BindingClick(Nodes().confirm,
                         [this] { Answer("sfx_general_btn", &Question::onConfirm); });
            BindingClick(Nodes().cancle, [this] { Answer("sfx_back_btn", &Question::onCancel); });
        }
        InternalShow();
    }

    void InternalShow() {
        Nodes().title->text = question_.title;
        Nodes().contentInfo->text = question_.content;
        Nodes().cancle->Object().SetActive(question_.isShowCancel);
        Nodes().confirmText->text = question_.confirmText.empty() ? "确认" : question_.confirmText;
    }

    void Answer(const char* sound, Action Question::*chosen) {
        App::Instance->audioManager->PlaySfx(sound);
        isNew_ = false;
        // A copy: it may ask the next question, which then stays.
        if (const Action action = question_.*chosen) action();
        if (!isNew_) Close();
    }

    Question question_;
    bool isNew_ = false;
};
PANEL(UIPopupTipPanel, 1736925488, "Prefabs/ui/common/uipopuptip", "deps/deps_uipopuptip");

}  // namespace
