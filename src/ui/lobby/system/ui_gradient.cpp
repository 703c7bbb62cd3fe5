// Covers the screen with an image that fades out.
#include "engine/anim/tween_values.h"
#include "engine/ui/image.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"

namespace {

struct UIGradientProperties : UIViewProperties {
    NODES(engine::Image, gradientBg);
};

class UIGradientPanel : public UIViewBehaviour<UIGradient, UIGradientProperties> {
  public:
    // The duration must be stored before Open(), because Internal_Initialize() reads it when it
    // starts the fade.
    void Show(float durationTime) {
        durationTime_ = durationTime;
        Open();
    }

  private:
    void Internal_Initialize() override {
        constexpr float DefaultDuration = 0.5f;
        // A fade that is still running would go on changing the alpha and then close the panel too
        // early.
        fade_.Kill();
        Nodes().gradientBg->color.a = 1;
        // A duration of 0 or less, which includes the initial value of durationTime_, gives 0.5
        // seconds.
        fade_ = engine::TweenAlpha(Nodes().gradientBg, 0,
                                   durationTime_ > 0 ? durationTime_ : DefaultDuration);
        fade_.OnComplete([this] { Close(); });
    }

    float durationTime_ = 0;
    engine::Tween fade_;
};
PANEL(UIGradientPanel, Show);

}  // namespace
