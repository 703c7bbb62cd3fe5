/*
 * Lists samples of the coach panels. The pages for a single coach are tabs of UICoach, so ShowTab
 * opens that panel and presses a tab. The panels for draws and new coaches instead read the coach
 * data's uicache, which a sample must fill before it opens them.
 */
#include "core/events/lobby_events.h"
#include "data/growth/coachs_data.h"
#include "data/player_datas.h"
#include "data/rewards/reward_item.h"
#include "panel_samples.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/growth.h"
#include "ui/widgets/tabs.h"

static CoachsData& Coaches() {
    return *Datas().coachData;
}

// Opens the page of coaches, on this tab.
template <int tab>
static void ShowTab() {
    // The tab is a template argument, so ShowTab<2> is a plain function without arguments that
    // fits into the table.
    dev::OnTab(Tab::Course, [] {
        UICoach::Open([] {
            const UIView* const page = Panels::Find(UICoach::Info()).View();
            // Looks up the tabs by their exported name and presses one as a player would. This
            // happens in the callback of Open, when the view can be found.
            page->Object().Get<UIViewProperties>()->GetExportGameObject("tabs")->Get<Tabs>()->Press(
                tab);
        });
    });
}

static void ShowDraw() {
    auto& rewards = Coaches().uicache.lotteryReward;
    // The cache outlives the panel, so without this each opening would add six more rewards.
    rewards.clear();
    // Only the first entry names std::pair. It sets the type of the list, to which the other
    // entries convert.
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
    {&UICoach::Info, [] { dev::OnTab(Tab::Course, [] { UICoach::Open(); }); }},
    {&UICoachLvUp::Info, ShowTab<0>},
    {&UICoachStarUp::Info, ShowTab<1>},
    {&UICoachSkill::Info, ShowTab<2>},
    {&UICoachExercise::Info, ShowTab<3>},
    {&UICoachCardDraw::Info, ShowDraw},
    {&UICoachAnimation::Info,
     [] {
         Coaches().uicache.toShowCoachId = 70008;
         Coaches().uicache.isShownCoachNew = true;
         UICoachAnimation::Open();
     }},
    {&UICoachGet::Info,
     [] {
         // This panel gets its reward through Show after it has opened, not from the cache.
         UICoachGet::Open([] {
             UICoachGet::Show(std::vector<RewardItem>{{.rewardId = 70003, .rewardCount = 1}});
         });
     }},
};
