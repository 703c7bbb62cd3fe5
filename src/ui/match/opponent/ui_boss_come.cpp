// The banner that announces a strong opponent. The match begins when it closes.
#include "core/timers/timer_system.h"
#include "engine/anim/animator.h"
#include "ui/match/match_panels.h"
#include "ui/panels/match.h"

namespace {

struct UiBossComeProperties : UIViewProperties {
    NODES(engine::Animator, playAnimator);
};

class UiBossComePanel : public UIViewBehaviour<UiBossCome, UiBossComeProperties> {
    void Internal_Initialize() override {
        // The HUD stays hidden behind the banner until BeginMatch() shows it again.
        MatchHud::Current().HideAll();
        // Taking the time from the clip keeps the banner open for one run of its animation, even
        // when the clip's length is changed.
        const float length = Nodes().playAnimator->ClipLength("tx_Ui_BossShow");
        // The timer is bound to the panel's life, so it does not fire for a banner that was closed
        // earlier.
        App::Instance->timerSystem->GetTimer(
            WhileOpen(),
            [this] {
                Close();
                match_panels::BeginMatch();
            },
            length);
    }
};
PANEL(UiBossComePanel);

}  // namespace
