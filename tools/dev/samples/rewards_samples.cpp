/*
 * Lists samples of the panels for rewards, missions and chests. Some get their rewards as an
 * argument, while the chest is chosen in the player's data before its panel opens.
 */
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/reward_item.h"
#include "panel_samples.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/tabs.h"

const dev::PanelSamples RewardPanels = {
    {&UIRewardAnimate::Info,
     [] {
         UIRewardAnimate::Open([] {
             UIRewardAnimate::Fly(
                 std::vector<RewardItem>{{.rewardId = 10001}, {.rewardId = 10002}});
         });
     },
     dev::Behind::Home, 1},
    {&UIRewardTitleList::Info,
     [] {
         UIRewardTitleList::ShowPrizeList(
             std::vector<RewardItem>{{.rewardId = 63002, .rewardCount = 1}});
     }},
    {&UITask::Info,
     [] {
         UITask::Open([] {  // opens the daily missions
             // The view is looked up only after opening. It must contain at least one Tabs, of
             // which the first is used to leave the daily missions.
             const UIView& view = *Panels::Find(UITask::Info()).View();
             view.Object().GetAllInChildren<Tabs>().front()->Press(1);
         });
     }},
    {&UIUnboxing::Info,
     [] {
         Datas().chestData->toOpenId = 60001;  // id of a chest that the player has
         UIUnboxing::Open();
     }},
};
