#include "data/reward_item.h"
#include "panel_samples.h"
#include "ui/panels/rewards.h"

using Rewards = std::vector<RewardItem>;

const dev::PanelSamples RewardPanels = {
    {&UIRewardList::Info,
     [] {
         UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 1200},
                                             {.rewardId = 10002, .rewardCount = 30},
                                             {.rewardId = 10018, .rewardCount = 4},
                                             {.rewardId = 60002, .rewardCount = 1}},
                                     "恭喜获得");
     }},
    {&UIRewardTitleList::Info,
     [] { UIRewardTitleList::ShowPrizeList(Rewards{{.rewardId = 63002, .rewardCount = 1}}); }},
};
