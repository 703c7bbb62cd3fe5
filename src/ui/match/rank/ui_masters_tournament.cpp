// Lists all tiers of the masters tournament with the rewards for their scores.
#include "config/tables/rank_score.h"
#include "config/tables/score_reward.h"
#include "data/match/rank_data.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"
#include "ui/widgets/award_cells.h"

namespace {

// The rewards for a score.
class UIMastersScoreRankinInfo : public engine::BoundComponent {
  public:
    // The caller passes isStart, because a row doesn't know its own position in the list.
    void InitItem(const Configs::ScoreReward& reward, bool isStart) {
        startNode->SetActive(isStart);
        scoreText->text = std::to_string(reward.Score);
        rewards_.Show(*rewardItem, *rewardItems, Awards(reward.RewardIds, reward.RewardNums));
    }

  private:
    NODES(engine::SceneObject, startNode, rewardItems, rewardItem);
    NODES(engine::Text, scoreText);

    AwardCells rewards_;
};
COMPONENT(UIMastersScoreRankinInfo);

// One tier with its name, its icon and a row for each of its scores, the highest score at the top.
class UIMastersScoreRankinItem : public engine::BoundComponent {
  public:
    void InitItem(const Configs::RankScore& rank) {
        rankText->text = rank.Name;
        UIMgr::SetSprite(*rankinIcon, RankData::GetRankIconPath(rank));
        const auto rows = ScoreRewardManager::ManyByRankId(rank.Rank);
        // Copies the pointers, so that sorting leaves the order of the table itself alone. Rows
        // with equal scores keep their order from the table.
        std::vector<const Configs::ScoreReward*> rewards(rows.begin(), rows.end());
        std::ranges::stable_sort(rewards, std::ranges::greater(), &Configs::ScoreReward::Score);
        rows_.Show(*rankinInfoChild, *verticalLayoutGroup, rewards.size(),
                   [&](UIMastersScoreRankinInfo& row, int i) {
                       // After the descending sort the last row has the lowest score, and it alone
                       // shows startNode. With the scores 300, 200 and 100, that is the row with i
                       // = 2, because 2 + 1 equals the size 3.
                       row.InitItem(*rewards[i], i + 1 == std::ssize(rewards));
                   });
    }

  private:
    NODES(engine::Text, rankText);
    NODES(engine::Image, rankinIcon);
    NODES(engine::SceneObject, verticalLayoutGroup, rankinInfoChild);

    Copies<UIMastersScoreRankinInfo> rows_;
};
COMPONENT(UIMastersScoreRankinItem);

struct UIMastersTournamentProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, startBtn, rankListBtn);
    NODES(engine::SceneObject, rankinItems, rankinItemChild);
};

// The rows come from the config tables alone and not from the player's score, so the panel listens
// to no events.
class UIMastersTournamentPanel
    : public UIViewBehaviour<UIMastersTournament, UIMastersTournamentProperties> {
    void Bind() override {
        CloseOnClick(Nodes().closeBtn);
        BindingClick(Nodes().startBtn, Sfx::General, [] { UIRank::Open(); });
        BindingClick(Nodes().rankListBtn, Sfx::General, [] { UIRankingList::Open(); });

        // Show() needs the number of rows before it fills them, so the pointers are collected
        // first. The tiers keep the order in which ForEach() visits them.
        std::vector<const Configs::RankScore*> ranks;
        RankScoreManager::ForEach([&](const Configs::RankScore* rank) { ranks.push_back(rank); });
        ranks_.Show(*Nodes().rankinItemChild, *Nodes().rankinItems, ranks.size(),
                    [&](UIMastersScoreRankinItem& item, int i) { item.InitItem(*ranks[i]); });
    }

    Copies<UIMastersScoreRankinItem> ranks_;
};
PANEL(UIMastersTournamentPanel);

}  // namespace
