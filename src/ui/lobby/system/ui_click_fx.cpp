// Shows a particle effect where the player touches the screen, except during a match.
#include "engine/tasks/wait.h"
#include "engine/ui/input.h"
#include "engine/ui/particle_image.h"
#include "match/battle_manager.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"

namespace {

// Checks the input once per frame for as long as the panel is open, and moves a single effect to
// each new touch.
struct UIClickFxProperties : UIViewProperties {
    NODES(engine::Rectangle, fxTrans);
    NODES(engine::ParticleImage, fx);
};

class UIClickFxPanel : public UIViewBehaviour<UIClickFx, UIClickFxProperties> {
    void Internal_Initialize() override { engine::Detach(Watch(), "UIClickFx", WhileOpen()); }

    engine::Task<> Watch() {
        const engine::Life life = WhileOpen();
        // The wait is in the loop header, so that `continue` also passes through it. Otherwise a
        // frame without a touch would loop forever.
        for (;; co_await engine::NextFrame(life)) {
            if (BattleManager::GetInstance().isInBattle || !engine::Input::MouseWentDown())
                continue;
            Nodes().fxTrans->anchoredPosition =
                engine::Rectangle::Of(Root())->ScreenToLocal(engine::Input::MousePosition());
            // Removes the particles of the previous touch, which would otherwise jump to the new
            // position.
            Nodes().fx->Clear();
            Nodes().fx->Play();
        }
    }
};
PANEL(UIClickFxPanel);

}  // namespace
