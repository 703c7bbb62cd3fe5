#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/reward_item.h"
#include "gameserver/share.pb.h"
#include "panel_samples.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/tabs.h"

using Rewards = std::vector<RewardItem>;

// Offers goods in the shop for drills. The first purchases cost half the price.
static void OfferGoods() {
    Share::GoodsGrid goods;
    goods.set_goodsid(1711);
    UICommonBuy::Open([goods] { UICommonBuy::Show(goods, nullptr); });
}

const dev::PanelSamples RewardPanels = {
    {&UICommonBuy::Info, OfferGoods},
    {&UIRewardList::Info,
     [] {
         UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 1200},
                                             {.rewardId = 10002, .rewardCount = 30},
                                             {.rewardId = 10018, .rewardCount = 4},
                                             {.rewardId = 60002, .rewardCount = 1}},
                                     "恭喜获得");
     }},
    {&UIRewardAnimate::Info,
     [] {
         dev::OpenHome(2, [] {
             UIRewardAnimate::Open([] {
                 UIRewardAnimate::Fly(Rewards{{.rewardId = 10001}, {.rewardId = 10002}});
             });
         });
     }},
    {&UIRewardTitleList::Info,
     [] { UIRewardTitleList::ShowPrizeList(Rewards{{.rewardId = 63002, .rewardCount = 1}}); }},
    {&UIChest::Info,
     [] {
         Datas().itemDatas->GenItem(60001, 4);
         Datas().itemDatas->GenItem(60003, 1);
         UIChest::Open();
     }},
    {&UITask::Info,
     [] {
         UITask::Open([] {  // opens the daily missions
             const UIView& view = *Panels::Find(UITask::Info()).View();
             view.Object().GetAllInChildren<Tabs>().front()->Press(1);
         });
     }},
    {&UIUnboxing::Info,
     [] {
         Datas().chestData->toOpenId = 60001;  // id of a chest that the player has
         UIUnboxing::Open();
     }},
    {&UiBagUnboxing::Info,
     [] {
         UiBagUnboxing::Open([] {
             UiBagUnboxing::ShowReward(
                 Rewards{
                     {.rewardId = 30005, .rewardCount = 1, .type = 2, .rare = 5, .isNew = true}},
                 nullptr);
         });
     }},
};
