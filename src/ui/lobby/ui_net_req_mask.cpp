// Blocks input and shows a turning icon while the response to a request is late.
#include "engine/anim/tween_values.h"
#include "net/network_system.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/messages.h"

namespace {

struct UINetReqMaskProperties : UIViewProperties {
    float rotationDuration = 1;  // seconds per turn
    NODES(engine::Rectangle, waitImg);
    BOOST_DESCRIBE_CLASS(UINetReqMaskProperties, (engine::Component), (rotationDuration), (), ())
};

class UINetReqMaskPanel : public UIViewBehaviour<UINetReqMask, UINetReqMaskProperties> {
  public:
    void SetIsShow(bool isShow) { isShow_ = isShow; }

  private:
    void Internal_Initialize() override {
        const auto& network = App::Instance->networkSystem;
        if (!isShow_ || (network && !network->needCircleMask)) return Close();
        turning_.Kill();
        Nodes().waitImg->Transform().SetLocalEuler({});
        turning_ =
            engine::TweenEuler(&Nodes().waitImg->Object(), {0, 0, -360}, Nodes().rotationDuration);
        turning_.Eased(engine::Ease::InOutCirc).Looped().Unscaled();
    }
    void Close() override {
        turning_.Kill();
        IUIViewBehaviour::Close();
    }

    bool isShow_ = false;  // false: the panel closes itself as soon as it opens
    engine::Tween turning_;
};
PANEL(UINetReqMaskPanel, SetIsShow);

}  // namespace
