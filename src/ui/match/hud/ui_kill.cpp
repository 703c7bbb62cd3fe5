// The banner that shows the speed of a smash that has won a rally.
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/timers/timer_system.h"
#include "engine/tasks/random.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match/tuning/view_tuning.h"
#include "ui/match/match_panels.h"
#include "ui/panels/match.h"

namespace {

struct UIKillProperties : UIViewProperties {
    NODES(engine::Text, time);
};

class UIKillPanel : public MatchPanel<UIKill, UIKillProperties, KillBanner> {
    void ShowKill(float speed, float extraPower) override {
        Open([this, shown = speed * 0.5f + extraPower] { Show(shown); });
        // After the last point, the result soon closes the banner. If it had to wait longer, for
        // example for a speech bubble, players could not read it.
        constexpr float LongestWait = 1;
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        if (logic && logic->curState == GameState::ALL_FINISH)
            App::Instance->timerSystem->GetTimer(
                GetLife(), [this] { StopWaiting(); }, LongestWait);
    }

    void Show(float speed) {
        const engine::Vector2 extraRange = BadmintonViewConfig::msVExtraRange;
        constexpr float KilometresPerHour = 3.6f;
        Nodes().time->text =
            fmt::format("{:.1f}", (speed + engine::Random::Range(extraRange.x, extraRange.y)) *
                                      KilometresPerHour);
        App::Instance->timerSystem->GetTimer(
            WhileOpen(), [this] { Close(); }, 1.4f);
        App::Instance->audioManager->PlaySfx("fight_pop_01");
    }
};
PANEL(UIKillPanel);

}  // namespace
