/*
 * Draws the trophy road as a list whose rows are filled on request. RankRoad::Bind() collects and
 * sorts the milestones and gives the list a callback; RankRoad::Show() only stores the score and
 * the target and repaints, whereupon the callback fills the rows. Bind() therefore has to come
 * before Show() and Restart(). Within a row, UIRankRoadItem::Show() has to come before
 * ShowReward(), because it chooses the milestone that the reward belongs to.
 */
#include "ui/match/rank/rank_road.h"

#include "config/tables/item_conf.h"
#include "config/tables/rank_score.h"
#include "config/tables/score_reward.h"
#include "core/utils/ui_const.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/button_look.h"

using Configs::ScoreReward;

COMPONENT(UIRankRoadItem);

namespace {

// Returns a text with the share of players who have fewer trophies, rounded down to two decimals.
std::string BeyondText() {
    // Works in hundredths of a percent: 0.98057 gives 9805, shown as 98.05%. The two-digit format
    // keeps the zero after the point.
    const int hundredths = static_cast<int>(Datas().rankData->beyond * 100 * 100);
    return fmt::format("超越{}.{:02}%的玩家", hundredths / 100, hundredths % 100);
}

// Shows the progress from one milestone to the next.
void ShowProgress(engine::Slider& bar, int from, int to, int score) {
    // From 1000 to 1200, a score of 1150 fills 150 of 200; 900 gives 0 and 1300 gives 200. The
    // minimum of 1 keeps the bar's range from being empty when two milestones have the same score.
    bar.maxValue = static_cast<float>(std::max(to - from, 1));
    bar.value = static_cast<float>(std::clamp(score - from, 0, std::max(to - from, 1)));
}

}  // namespace

void UIRankRoadItem::Show(const Milestones& road, int index, int playerScore, int target) {
    row_ = road[static_cast<std::size_t>(index)];
    const auto next = static_cast<std::size_t>(index) + 1;
    // The lowest milestone has none below it, so its bar starts at 0.
    const int below = next < road.size() ? road[next]->Score : 0;
    max1->SetActive(index == 0);
    max2->SetActive(index == 1);
    milestone->SetActive(index > 1);
    scoreProgress->Object().SetActive(index > 0);
    // The top row has its own layout and no progress bar, so nothing below applies to it.
    if (index == 0) return ShowTop(road, playerScore);

    ShowProgress(*scoreProgress, below, row_->Score, playerScore);
    // The second bar follows hisRankScore, the value that also decides in ShowReward() whether a
    // reward can be claimed, and not the current score.
    ShowProgress(*hisProgress, below, row_->Score, Datas().rankData->hisRankScore);
    // The marker appears only on the target row, never on the two topmost rows, and not for a
    // player without trophies.
    const bool hasPlayerMarker = index == target && index > 1 && playerScore > 0;
    bei->SetActive(hasPlayerMarker);
    value->text = std::to_string(playerScore);
    content->text = BeyondText();
    // Draws this row in front of its neighbours, because the player's marker is larger than the
    // row.
    if (hasPlayerMarker) Object().SetAsLastSibling();

    score->text = maxScore->text = std::to_string(row_->Score);
    const Configs::RankScore* const tier = RankScoreManager::Get(row_->RankId);
    rankName->text = tier ? tier->Name : "";
    if (tier) UIMgr::SetSprite(*rankIcon, RankData::GetRankIconPath(*tier));
    const bool hasReward = row_->RewardId > 0;
    rankIcon->Object().SetActive(tier && hasReward);
    rankName->color =
        hasReward ? engine::Color{1, 1, 1, 1} : engine::Color{0.654902f, 0.80784315f, 1, 1};
}

void UIRankRoadItem::ShowTop(const Milestones& road, int playerScore) {
    maxRank->text = Datas().rankData->GetScoreName(row_->Score);
    // True once the player has more trophies than the third milestone from the top, or if there is
    // no third. With 5000 there, 5001 is enough but 5000 is not.
    const bool isNear = road.size() <= 2 || road[2]->Score < playerScore;
    maxCup->SetActive(isNear);
    maxBeyond->SetActive(isNear);
    myCurScore->text = std::to_string(playerScore);
    myBeyond->text = BeyondText();
}

// Needs row_ from Show(). The button has three states: hidden below the milestone, active once it
// is reached, and visible but disabled after the claim.
void UIRankRoadItem::ShowReward(std::function<void(const ScoreReward&)> claim) {
    const Configs::ItemConf* const item = ItemConfManager::Get(row_->RewardId);
    reward->SetActive(item != nullptr);
    if (!item) return;
    const bool isClaimed = Datas().rankData->IsRankIdReceived(row_->Id);
    const bool isReached = Datas().rankData->hisRankScore >= row_->Score;
    rewardName->text = item->Name;
    awardCell->Show({row_->RewardId, static_cast<int>(row_->RewardNum)}, isClaimed);
    awardCell->SetCompleteState(isClaimed);
    confirmBtn->Object().SetActive(isReached);
    confirmBtn->interactable = !isClaimed;
    title->text = isClaimed ? "已领取" : "领取";
    SetButtonLook(*confirmBtn, isClaimed ? "off" : "gain");

    // Keeps the milestone itself instead of reading row_ later, because this row may be filled
    // with another milestone in the meantime.
    const auto take = [row = row_, claim = std::move(claim)] { claim(*row); };
    // Rows are filled repeatedly. Without this, handlers would pile up and one tap would claim
    // several times.
    confirmBtn->onClick.RemoveAll();
    confirmBtn->onClick.Add(GetLife(), take);
    awardCell->SetClickCallback(row_->RewardId, [=](UICommonAwardItem& cell) {
        // Before the milestone is reached, and after the claim, a tap only opens the item's
        // description.
        if (isReached && !isClaimed) return take();
        UiGeneralItemTips::OpenTips(cell.id, &cell.Object());
    });
}

void RankRoad::Bind(UIGridLayout& list, UIRankRoadItem& row, Fill fill) {
    list_ = &list;
    // The original serves only as the pattern for the copies and is never shown itself.
    row.Object().SetActive(false);
    rewardCfgList.clear();
    ScoreRewardManager::ForEach([this](const ScoreReward* mark) { rewardCfgList.push_back(mark); });
    // Stable, so milestones with equal scores keep the order of the table.
    std::ranges::stable_sort(rewardCfgList, std::greater(), &ScoreReward::Score);
    rows_.Init(
        &list.Content(), rewardCfgList,
        [this, original = engine::Ref(&row), fill = std::move(fill)](bool repaint, int index) {
            UIRankRoadItem& cell = rows_.Get(index, *original);
            // With the flag set, the row keeps its content and only its rectangle is returned. The
            // callback holds `this`, so the road must stay at its address while the list uses it.
            if (!repaint) {
                cell.Show(rewardCfgList, index, score_, target_);
                fill(cell);
            }
            return engine::Rectangle::Of(cell.Object());
        },
        false);
    list.Bind(&rows_);
}

void RankRoad::Show(int score, int target) {
    // Both must be stored before Repaint(), because the callback reads them.
    score_ = score;
    target_ = target;
    list_->Repaint(-1, false);
}

// With milestones 300, 200 and 100, a score of 150 first meets 100 at index 2 and returns 1, the
// 200. A score of exactly 200 returns 0, the 300. A score of 50 meets none and returns 2; 350
// would give -1, which is raised to 0.
int RankRoad::TargetIndex(int score) const {
    const auto reached = std::ranges::find_if(
        rewardCfgList, [score](const ScoreReward* mark) { return mark->Score <= score; });
    return std::max(static_cast<int>(reached - rewardCfgList.begin()) - 1, 0);
}

// Compares the milestone's own Id, not its RewardId. A result of 0 can also mean that the topmost
// milestone was found.
int RankRoad::IndexOfReward(int rewardId) const {
    const auto row = std::ranges::find(rewardCfgList, rewardId, &ScoreReward::Id);
    return row != rewardCfgList.end() ? static_cast<int>(row - rewardCfgList.begin()) : 0;
}
