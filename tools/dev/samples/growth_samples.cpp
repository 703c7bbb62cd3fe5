#include "config/tables/coach.h"
#include "data/growth/coachs_data.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/rewards/reward_item.h"
#include "data/user_datas.h"
#include "panel_samples.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/growth.h"
#include "ui/widgets/tabs.h"

static CoachsData& Coaches() {
    return *Datas().coachData;
}

// Gives the player some progress: four coaches, two of them in slots, and gifts for them.
static void AddCoaches() {
    PlayerDatas& player = Datas();
    CharacterStage::Current().ShowCamera(ShowCameraLookatType::Coach);
    player.userData->accountexp = 3000;
    player.userData->accountLevel = UserDatas::GetAccountLevel(player.userData->accountexp);
    player.battleLvData->data->bestLv = 20;  // unlocks training
    for (const auto& [item, count] : {std::pair(10001, 12800),
                                      {71001, 8},
                                      {71002, 4},
                                      {20001, 12},
                                      {20004, 30},
                                      {20005, 12},
                                      {70001, 3},
                                      {70002, 5}})
        player.itemDatas->GenItem(item, count);
    for (const auto& [id, star] : {std::pair(1001, 3), {1002, 4}, {1003, 6}, {1007, 4}})
        Coaches().coachData[id] = {.id = id, .star = star};
    for (const auto& [id, coach] : {std::pair(1, 1001), {2, 1002}})
        Coaches().slotData[id] = {.id = id,
                                  .coachId = coach,
                                  .coachLv = 3 + id,
                                  .coachLvExp = 40,
                                  .skillLv = 1,
                                  .trainingLv = 2};
}

template <int tab>
static void ShowTab() {
    AddCoaches();
    UICoach::Open([] {
        const UIView* const page = Panels::Find(UICoach::Info()).View();
        page->Object().Get<UIViewProperties>()->GetExportGameObject("tabs")->Get<Tabs>()->Press(
            tab);
    });
}

static void ShowDraw() {
    AddCoaches();
    auto& rewards = Coaches().uicache.lotteryReward;
    for (const auto& [item, isNew] : {std::pair(70004, true),
                                      {71002, false},
                                      {70001, false},
                                      {20001, false},
                                      {70002, false},
                                      {71001, false}})
        rewards.push_back({.rewardId = item, .rewardCount = 1, .isNew = isNew});
    rewards.front().isNew = false;
    Coaches().uicache.skipGetCoachAnim = true;
    UICoachCardDraw::Open();
}

const dev::PanelSamples Growth = {
    {&UICoach::Info,
     [] {
         AddCoaches();
         UICoach::Open();
     }},
    {&UICoachLvUp::Info, ShowTab<0>},
    {&UICoachStarUp::Info, ShowTab<1>},
    {&UICoachSkill::Info, ShowTab<2>},
    {&UICoachExercise::Info, ShowTab<3>},
    {&UICoachSelect::Info,
     [] {
         AddCoaches();
         UICoach::Open([] {
             Coaches().uicache.changeSlot = 2;
             UICoachSelect::Open();
         });
     }},
    {&UICoachDetail::Info,
     [] {
         AddCoaches();
         Coaches().uicache.changeSlot = 2;
         Coaches().uicache.showDetailCoachId = 1003;
         UICoachDetail::Open();
     }},
    {&UICoachAttribute::Info,
     [] {
         AddCoaches();
         UICoachAttribute::Open();
     }},
    {&UICoachStarUpSucceed::Info,
     [] {
         AddCoaches();
         Coaches().uicache.starUpCoachId = 1002;
         Coaches().uicache.selectedSlot = 2;
         UICoachStarUpSucceed::Open();
     },
     false, 3},
    {&UICoachCardDraw::Info, ShowDraw},
    {&UICoachAnimation::Info,
     [] {
         Coaches().uicache.toShowCoachId = 70008;
         Coaches().uicache.isShownCoachNew = true;
         UICoachAnimation::Open();
     }},
    {&UICoachGet::Info,
     [] {
         UICoachGet::Open([] {
             UICoachGet::Show(std::vector<RewardItem>{{.rewardId = 70003, .rewardCount = 1}});
         });
     }},
};
