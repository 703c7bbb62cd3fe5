// Shows a short message for 2.5 seconds. A new message replaces the current one.
#include "core/timers/timer_system.h"
#include "engine/ui/text.h"
#include "ui/framework/behaviours/scale_in.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/messages.h"

namespace {

struct UITipsProperties : UIViewProperties {
    NODES(ScaleIn, content);
    NODES(engine::Text, tip);
};

class UITipsPanel : public UIViewBehaviour<UITips, UITipsProperties> {
  public:
    void Show(const std::string& message) {
        msg_ = message;
        State() == UIState::Open ? Internal_Initialize() : Open();
    }

  private:
    void Internal_Initialize() override {
        constexpr float Seconds = 2.5f;
        Nodes().tip->text = msg_;
        // Repeats the animation and the sound, so that players notice that a new message replaces
        // the old one.
        Nodes().content->Object().SetActive(false);
        Nodes().content->Object().SetActive(true);
        TimerSystem& timers = *App::Instance->timerSystem;
        if (timer_) timers.Stop(timer_);
        timer_ = timers.GetTimer(
            GetLife(), [this] { Close(); }, Seconds);
    }

    std::string msg_;
    TimerSystem::Task timer_;
};
PANEL(UITipsPanel, Show);

}  // namespace
