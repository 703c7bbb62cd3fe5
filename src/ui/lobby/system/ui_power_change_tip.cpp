// Counts from the player's old power to the new one, then closes.
#include "engine/anim/tween_values.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"

namespace {

struct UIPowerChangeTipProperties : UIViewProperties {
    NODES(engine::Rectangle, content);
    NODES(engine::Text, changeAnim, changeText);
    NODES(engine::SceneObject, upGo, downGo);
};

class UIPowerChangeTipPanel : public UIViewBehaviour<UIPowerChangeTip, UIPowerChangeTipProperties> {
  public:
    void ShowUp(std::int64_t oriValue, std::int64_t changeValue) {
        constexpr engine::Color Up{0.42f, 0.84f, 0.64f};
        Count(oriValue, changeValue, Up);
    }
    void ShowDown(std::int64_t oriValue, std::int64_t changeValue) {
        constexpr engine::Color Down{0.94f, 0.44f, 0.34f};
        Count(oriValue, changeValue, Down);
    }

  private:
    void Bind() override { top_ = Nodes().content->anchoredPosition.y; }
    void Internal_Initialize() override {
        // After a match, the score is at the usual place of this tip.
        constexpr float HeightOfScore = 262;
        const bool isAfterMatch = UIMgr::CurrentPage() == 0;
        Nodes().content->anchoredPosition.y = top_ - (isAfterMatch ? HeightOfScore : 0);
    }
    void Count(std::int64_t from, std::int64_t change, engine::Color color) {
        // The counting takes half a second. Half a second later, the panel closes.
        constexpr float Seconds = 0.5f;
        const UIPowerChangeTipProperties& nodes = Nodes();
        nodes.upGo->SetActive(change > 0);
        nodes.downGo->SetActive(change <= 0);
        nodes.changeText->text = std::to_string(change);
        nodes.changeText->color = color;
        const auto show = [this](std::int64_t power) {
            Nodes().changeAnim->text = std::to_string(power);
        };
        show(from);
        count_.Kill();
        close_.Kill();
        count_ = engine::TweenNumber<std::int64_t>(this, from, from + change, Seconds, show);
        count_.Eased(engine::Ease::InOutQuad).OnComplete([this] {
            close_ = engine::CallAfter(this, Seconds, [this] { Close(); });
            close_.Unscaled();
        });
    }

    float top_ = 0;  // the usual position
    engine::Tween count_, close_;
};
PANEL(UIPowerChangeTipPanel, ShowUp, ShowDown);

}  // namespace
