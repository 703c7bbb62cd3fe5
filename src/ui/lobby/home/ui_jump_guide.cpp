// Some panels take the player to another page, where a button has to be pressed next. This panel
// draws an outline around that button. The next tap removes the outline and also reaches the node
// below it.
#include "engine/tasks/wait.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/click_through.h"

namespace {

struct UIJumpGuideProperties : UIViewProperties {
    NODES(ClickThrough, CloseButton);
    NODES(engine::Rectangle, guideTarget);
};

class UIJumpGuidePanel : public UIViewBehaviour<UIJumpGuide, UIJumpGuideProperties> {
  public:
    // Draws the outline around `target`. Does nothing if the player has closed this panel before
    // the other page was open.
    void ShowGuide(int /*approachId*/, engine::SceneObject* target) {
        if (State() != UIState::Open) return;
        engine::Detach(Frame(target), "UIJumpGuide", WhileOpen());
    }

  private:
    void Bind() override {
        Nodes().CloseButton->onClick.Add(GetLife(), [this] { Close(); });
    }
    void Internal_Initialize() override { Nodes().guideTarget->Object().SetActive(false); }

    // The page has only just opened and has no layout yet. So this function waits for the next
    // frame before it places the outline. Then it keeps the outline around the target, which moves
    // if the window is resized.
    engine::Task<> Frame(engine::Ref<engine::SceneObject> target) {
        const engine::Life life = WhileOpen();
        for (;;) {
            co_await engine::NextFrame(life);
            const engine::Rectangle* const rectangle =
                target ? engine::Rectangle::Of(*target) : nullptr;
            if (!rectangle) co_return;
            Nodes().guideTarget->Object().SetActive(true);
            Nodes().guideTarget->sizeDelta = rectangle->Size();
            Nodes().guideTarget->Transform().SetPosition(rectangle->Transform().Position());
        }
    }
};
PANEL(UIJumpGuidePanel, ShowGuide);

}  // namespace
