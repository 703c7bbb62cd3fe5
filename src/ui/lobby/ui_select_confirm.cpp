// Asks the player to confirm a choice. Call ShowConfirmView() once the panel is open.
#include "core/analytics_reports.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/messages.h"

namespace {

struct UISelectConfirmProperties : UIViewProperties {
    NODES(engine::Text, TextTitle, TextContent, TextTip);
    NODES(engine::Button, BtnClose, BtnCancel, BtnConfirm);
};

// The click handlers are bound once and read the stored callbacks when a button is pressed, so one
// binding serves each later question.
class UISelectConfirmPanel : public UIViewBehaviour<UISelectConfirm, UISelectConfirmProperties> {
  public:
    void ShowConfirmView(const std::string& title, const std::string& text, const std::string& tips,
                         Callback confirm, Callback cancel) {
        // Both callbacks are replaced together. If a question is still open, its own callbacks can
        // no longer run.
        onConfirmEvent_ = std::move(confirm);
        onCancelEvent_ = std::move(cancel);
        Nodes().TextTitle->text = title;
        Nodes().TextContent->text = text;
        Nodes().TextTip->text = tips;
        // Hides the whole node for an empty tip, not just its text, and shows it again when a
        // later question has one.
        Nodes().TextTip->Object().SetActive(!tips.empty());
    }

  private:
    void Bind() override {
        // BtnClose runs neither callback, so the caller is not told about it.
        BindingClick(Nodes().BtnClose, [this] { Close(); });
        BindingClick(Nodes().BtnConfirm, [this] { Answer(onConfirmEvent_); });
        BindingClick(Nodes().BtnCancel, [this] { Answer(onCancelEvent_); });
    }
    void Internal_Initialize() override {
        HoldNotices();
        AnalyticsReports::Current().ReportTovikEvent("sex_selection_confirm_appear", {});
    }

    // `action` is a copy, because the callback may call ShowConfirmView(), which replaces the
    // stored callbacks.
    void Answer(Callback action) {
        // An empty callback is allowed. The click then only closes the panel.
        if (action) action();
        Close();
    }

    Callback onConfirmEvent_, onCancelEvent_;
};
PANEL(UISelectConfirmPanel, ShowConfirmView);

}  // namespace
