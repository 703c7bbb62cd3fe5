/*
 * Lists samples of the story, the tutorial and its tips. Tips for the game itself are shown over a
 * match, while the guides of the menus need the home of a new player, which their samples open
 * themselves.
 */
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "data/guide/guide_data.h"
#include "data/player_datas.h"
#include "panel_samples.h"
#include "ui/panels/guide.h"

const dev::PanelSamples Guides = {
    {&UIStory::Info, [] { UIStory::Show(101); }},
    {&UIGuide::Info, [] { UIGuide::ShowStep("发球", "向上滑动手指，把球发到对面。"); },
     dev::Behind::Match},
    {&UIGuideTips::Info,
     [] {
         UIGuideTips::Show("球在高度足够时出现光\n圈，向下滑动即可扣杀",
                           GuidTipsPosType::MiddleBall, GuideTipsMaskParameter{true}, true);
     },
     dev::Behind::Match},
    {&UIInGameTalk::Info, [] { UIInGameTalk::Show("干得漂亮！"); }, dev::Behind::Match},
    {.panel = &UIGuideView::Info,
     .show =
         [] {
             constexpr int FirstUpgrade = 1;
             // The guide data must be set before the home opens, so that the home finds this guide
             // waiting.
             Datas().guideData->SetGuidsData(std::vector{FirstUpgrade});
             dev::OpenNewPlayersHome();
         },
     .behind = dev::Behind::NewPlayersHome},
    {.panel = &UISystemGuide::Info,
     .show =
         [] {
             // The event is sent from the callback, because it should reach a home that is already
             // open.
             dev::OpenNewPlayersHome([] {
                 static constexpr int IntoTheFirstMatch = 1005;
                 Dispatch(EventsDef::ON_GUIDE_TRIGGER_NEXT, IntoTheFirstMatch);
             });
         },
     .behind = dev::Behind::NewPlayersHome},
};
