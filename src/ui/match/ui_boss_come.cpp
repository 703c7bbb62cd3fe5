// The banner that announces a strong opponent. When it has gone, the match begins.
#include "core/timers/timer_system.h"
#include "engine/anim/animator.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/match_hud.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"

namespace {

// UIViewProperties is the base for the nodes that the panel reads through Nodes(), here just the
// animator whose clip sets the timing.
struct UiBossComeProperties : UIViewProperties {
    NODES(engine::Animator, playAnimator);
};

class UiBossComePanel : public UIViewBehaviour<UiBossCome, UiBossComeProperties> {
    void Internal_Initialize() override {
        MatchHud::Current().HideAll();
        const float length = Nodes().playAnimator->ClipLength("tx_Ui_BossShow");
        // The delay is the length of the show clip itself, so a longer or shorter animation moves
        // the start of the match with it.
        App::Instance->timerSystem->GetTimer(
            WhileOpen(),
            [this] {
                Close();
                BeginMatch();
            },
            length);
    }
    // Without the panel no timer runs, so the match has to be started from here. Otherwise it
    // would stay in START_SHOW.
    void Internal_InitializeFailed() override { BeginMatch(); }

    static void BeginMatch() {
        MatchHud::Current().ShowAll();
        BattleManager& manager = BattleManager::GetInstance();
        manager.gameStartShowData.reset();
        RVGameLogic* const logic = manager.Logic();
        // Only a match that still waits in START_SHOW moves on. One in another state is not set
        // back to READY.
        if (logic && logic->curState == GameState::START_SHOW) logic->SetState(GameState::READY);
    }
};
PANEL(UiBossComePanel);

}  // namespace
