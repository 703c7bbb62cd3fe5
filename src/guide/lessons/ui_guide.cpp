// The panel that explains a step of the tutorial. The match is paused until the player taps.
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"

namespace {

struct UIGuideProperties : UIViewProperties {
    NODES(engine::Button, bgBtn);
    NODES(engine::Text, title, contentText);
};

class UIGuidePanel : public UIViewBehaviour<UIGuide, UIGuideProperties> {
  public:
    void ShowStep(const std::string& title, const std::string& text) {
        // The strings are captured by copy because the callback may run after the caller's
        // temporaries, such as those of GuideTipTask, are gone.
        Open([this, title, text] {
            Nodes().title->text = title;
            Nodes().title->Object().SetActive(!title.empty());
            Nodes().contentText->text = text;
        });
    }
    void Close() override {
        // This check must come before the base Close(), which may change the state. In any other
        // state the match is not resumed from here.
        if (State() == UIState::Open) BattleManager::GetInstance().ContinueGame();
        IUIViewBehaviour::Close();
    }

  private:
    void Bind() override {
        BindingClick(Nodes().bgBtn, [this] {
            // Close first, so that a listener which shows the next step at once does not have its
            // panel closed by this tap.
            Close();
            Dispatch(EventsDef::ON_GUIDE_FINISH);
        });
    }
    void Internal_Initialize() override { BattleManager::GetInstance().PauseGame(); }
};
PANEL(UIGuidePanel, ShowStep);

}  // namespace
