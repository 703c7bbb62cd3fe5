// The banner of a rally that the player won with a smash: how fast it was.
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/timers/timer_system.h"
#include "engine/tasks/random.h"
#include "engine/ui/text.h"
#include "match/tuning/view_tuning.h"
#include "ui/match/match_panels.h"
#include "ui/panels/match.h"

namespace {

struct UIKillProperties : UIViewProperties {
    NODES(engine::Text, time);
};

class UIKillPanel : public MatchPanel<UIKill, UIKillProperties, KillBanner> {
    void ShowKill(float speed, float extraPower, std::function<void()> finished) override {
        // Kept in metres per second and converted only for display. A speed of 100 with an extra
        // of 10 gives 60; if the random part is 2, the banner shows 62 * 3.6 = 223.2.
        speed_ = speed * 0.5f + extraPower;
        // Stored before the state is checked, because every way from here ends in calling it.
        finishAction_ = std::move(finished);
        if (State() == UIState::Failed)
            finishAction_();
        else
            Open();
    }
    // The caller continues in this callback, so it has to come even when no banner can be shown.
    void Internal_InitializeFailed() override { finishAction_(); }

    void Internal_Initialize() override {
        const engine::Vector2 extra = BadmintonViewConfig::msVExtraRange;
        constexpr float KilometresPerHour = 3.6f;
        Nodes().time->text = fmt::format(
            "{:.1f}", (speed_ + engine::Random::Range(extra.x, extra.y)) * KilometresPerHour);
        TimerSystem& timers = *App::Instance->timerSystem;
        // When a new banner replaces one that is still up, the old timer would close it early and
        // call the new callback too soon.
        if (timer_) timers.Stop(timer_);
        timer_ = timers.GetTimer(
            GetLife(),
            [this] {
                Close();
                finishAction_();
            },
            1.4f);
        App::Instance->audioManager->PlaySfx("fight_pop_01");
    }

    float speed_ = 0;
    std::function<void()> finishAction_;
    TimerSystem::Task timer_;
};
PANEL(UIKillPanel);

}  // namespace
