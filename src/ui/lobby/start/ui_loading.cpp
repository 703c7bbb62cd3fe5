// Covers the screen while a scene is loaded behind it.
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "login/login_helper.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"

namespace {

struct UILoadingProperties : UIViewProperties {
    NODES(engine::Image, mask, content);
    NODES(engine::Text, tips, TxtVersionInfo);
    NODES(engine::Slider, progress);
};

class UILoadingPanel : public UIViewBehaviour<UILoading, UILoadingProperties> {
  public:
    void Progress(float progress) {
        if (IsInit()) Nodes().progress->SetValue(std::trunc(progress));
    }
    void SetTipsText(const std::string& text) {
        if (IsInit()) Nodes().tips->text = text;
    }

  private:
    // Does not reset the progress: when the panel opens again, the bar continues where it was.
    void Internal_Initialize() override {
        Nodes().TxtVersionInfo->text = fmt::format(
            "Chan:{}\nApp:{}", LoginHelper::GetAppSetting().channel, App::Instance->bundleNumber);
        Nodes().progress->maxValue = 100;
        Nodes().tips->Object().SetActive(true);
        Nodes().tips->text.clear();
    }
    void Close() override {
        UIMgr::SetBackground(false);
        IUIViewBehaviour::Close();
    }
};
PANEL(UILoadingPanel, Progress, SetTipsText);

}  // namespace
