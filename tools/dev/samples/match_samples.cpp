#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/breaks/game_drink_helper.h"
#include "match_view/match_hud.h"
#include "panel_samples.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"

const dev::PanelSamples Match = {
    {&UIGameTips::Info, [] {}, true},
    {&UIGameDrink::Info,
     [] {
         const Actor& player = *BattleManager::GetInstance().Logic()->actorMgr.GetHomeFieldActor();
         BattleManager::GetInstance().PauseGame();
         DrinkScene::Current().ShowDrinks({{player.actorInfo, 50101, 2}}, [] {});
     },
     true},
    {&UIGuideAssistView::Info,
     [] {
         MatchHud::Current().OnGuideShow();
         LessonBoard::Current().ShowLesson(5, "吊球练习 0/5");
         UIGuideAssistView::Open([] { LessonBoard::Current().ShowProgress(2, "吊球练习 2/5"); });
     },
     true},
    {&UIKill::Info, [] { KillBanner::Current().ShowKill(90, 20, [] {}); }, true},
    {&UIIngamePopupTips::Info, [] { MatchBanners::Current().ShowMatchPoint(true); }, true},
    {&UIResultScoreLv::Info,
     [] {
         RVGameStatistics& result = BattleManager::GetInstance().Logic()->statisticsMgr;
         result.isHomeWin = true;
         result.homeCourtScore = 5;
         result.awayCourtScore = 2;
         UIResultScoreLv::Open();
     },
     true},
};
