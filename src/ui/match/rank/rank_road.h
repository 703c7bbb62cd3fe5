// The trophy road: a milestone for each row of ScoreReward, the highest at the top, and the
// player's progress between them.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/widgets/ui_common_award_item.h"

namespace Configs {
struct ScoreReward;
}

using Milestones = std::vector<const Configs::ScoreReward*>;

class UIRankRoadItem : public engine::BoundComponent {
  public:
    // Shows a milestone, and the player's progress towards it from the milestone below. `target` is
    // the index of the milestone that the player reaches next.
    void Show(const Milestones& road, int index, int score, int target);
    void HideReward() { reward->SetActive(false); }
    // Shows the reward. Once the player has reached the milestone, a tap on the reward or its
    // button claims it.
    void ShowReward(std::function<void(const Configs::ScoreReward&)> claim);

  private:
    void ShowTop(const Milestones& road, int score);

    NODES(engine::SceneObject, max1, max2, milestone, reward, bei, maxCup, maxBeyond);
    NODES(engine::Slider, scoreProgress, hisProgress);
    NODES(engine::Text, score, maxScore, maxRank, myCurScore, myBeyond, value, content);
    NODES(engine::Text, rankName, rewardName, title);
    NODES(engine::Image, rankIcon);
    NODES(engine::Button, confirmBtn);
    NODES(UICommonAwardItem, awardCell);

    const Configs::ScoreReward* row_ = nullptr;
};

class RankRoad {
  public:
    using Fill = std::function<void(UIRankRoadItem&)>;

    Milestones rewardCfgList;  // the highest first

    // Fills the list with copies of `row`. Two panels use this class. Each of them passes a
    // function `fill`, which adds to each copy what only this panel shows.
    void Bind(UIGridLayout& list, UIRankRoadItem& row, Fill fill);
    // Shows the trophy road for this score. `target` is the index of the next milestone.
    void Show(int score, int target);
    void Restart() { list_->Restart(); }
    // Returns the index of the next milestone above the score, or of the highest one if there is
    // none.
    int TargetIndex(int score) const;
    // Returns the index of the milestone with this id in ScoreReward, or 0 if there is none.
    int IndexOfReward(int rewardId) const;

  private:
    engine::Ref<UIGridLayout> list_;
    GridCollection<UIRankRoadItem, const Configs::ScoreReward*> rows_;
    int score_ = 0, target_ = 0;
};
