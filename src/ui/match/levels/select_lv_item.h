// A level on the map of its chapter. Shows the opponent, whether the player has won, and the path
// from the previous level.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Configs {
struct LevelConf;
}

enum class LvItemState { Complete, Unlocked, Locked };

// The nodes that a level on the map has twice: for the left and for the right side of the map. The
// levels alternate between both sides.
class UISelectLvListItemPositionType : public engine::BoundComponent {
  public:
    void SetFirst(bool first);              // true: hides the path from the previous level
    void SetFillAmount(float lockedShare);  // the part of the path that is locked, from 0 to 1
    void ShowTips(const std::string& text);
    void HideTips() { TipsObj->SetActive(false); }
    bool ShowsTips() const { return TipsObj->ActiveSelf(); }
    void ShowLineAni(std::function<void()> onOpened);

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
    // Fades the hint out while a part of it is above this height, in screen pixels.
    void FadeHintAbove(float top);
    // Shows the opponent's comment on the match. Returns how many seconds it takes to read it.
    double ShowTips(const std::string& comment);
    // Shows after a defeat what wins against this opponent, and what else helps the player. Only
    // shows the hint if the player has left all matches early. Returns how many seconds it takes to
    // read this.
    double ShowAdvice();
    // Renews the advice, if it is shown: meanwhile, the player may have followed it.
    void RefreshAdvice();
    void HideTips() { current_->HideTips(); }
    // Show the next level as locked after a victory, and later unlock it with an animation.
    void SetLocked(bool isLocked);
    void ShowUnLockAni();

    // Called with the id of the level that was tapped.
    std::function<void(int level)> onClick;
    int LevelId() const;

    void OnCreated() override;

  private:
    void SetRobotImage();

    NODES(engine::SceneObject, Btn, EnabledObj, DisabledObj, SelectObj, CompleteObj, UnlockedObj,
          LockedObj, UnLockAniObj, BadmintonObj, BadmintonQiliuObj, BadmintonFireObj,
          guideBubbleObj);
    NODES(UISelectLvListItemPositionType, LeftObj, RightObj);
    NODES(engine::Text, EnableText, DisabledText, guideBubbleText);
    NODES(engine::Image, BadmintonBossIcon, BadmintonEliteIcon);
    NODE_LIST(engine::Image, RobotImages);
    NODES(engine::Rectangle, LevelInfoObj);

    const Configs::LevelConf* conf_ = nullptr;
    bool showsAdvice_ = false;
    engine::Ref<UISelectLvListItemPositionType> current_;
};
