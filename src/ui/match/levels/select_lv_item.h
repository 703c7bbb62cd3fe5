// One level on the map of its chapter: who waits there, whether he has been beaten, and the path
// that leads on from him.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Configs {
struct LevelConf;
}

enum class LvItemState { Complete, Unlocked, Locked };

// The levels stand left and right in turn; this is what belongs to one of the two places.
class UISelectLvListItemPositionType : public engine::BoundComponent {
  public:
    void SetFirst(bool first);          // the first level has no path
    void SetFillAmount(float covered);  // how much of the path is not open yet
    void ShowTips(const std::string& text);
    void HideTips() { TipsObj->SetActive(false); }
    void ShowLineAni(std::function<void()> opened);

    void OnDisabled() override { HideTips(); }

  private:
    NODES(engine::Image, LineObj, LineMask);
    NODES(engine::SceneObject, TipsObj);
    NODES(engine::Text, TipsText);
    bool isFirst_ = false;
};

class UISelectLvListItem : public engine::BoundComponent {
  public:
    void Init(const Configs::LevelConf& level, bool isLeft, bool isFirst);
    void RefreshState(int curLevel);
    void SetState(LvItemState state);
    void SetSelect(bool isSelect) { SelectObj->SetActive(isSelect); }
    // His last words; what helps against him stays in sight until he is beaten. Returns how many
    // milliseconds it takes to read them.
    int ShowTips(const std::string& text, bool isBeaten);
    void HideTips() { current_->HideTips(); }
    void SetLocked(bool isLocked);  // whoever comes next, until his turn to be seen
    void ShowUnLockAni();

    // Hears which level was tapped.
    std::function<void(int level)> onClick;
    int LevelId() const;

    void OnCreated() override;

  private:
    void SetRobotImage();
    std::string Advice() const;

    NODES(engine::SceneObject, Btn, EnabledObj, DisabledObj, SelectObj, CompleteObj, UnlockedObj,
          LockedObj, UnLockAniObj, BadmintonObj, BadmintonQiliuObj, BadmintonFireObj,
          guideBubbleObj);
    NODES(UISelectLvListItemPositionType, LeftObj, RightObj);
    NODES(engine::Text, EnableText, DisabledText, guideBubbleText);
    NODES(engine::Image, BadmintonBossIcon, BadmintonEliteIcon);
    NODE_LIST(engine::Image, RobotImages);
    NODES(engine::Rectangle, LevelInfoObj);

    const Configs::LevelConf* conf_ = nullptr;
    engine::Ref<UISelectLvListItemPositionType> current_;
};
