#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/match_hud.h"
#include "panel_samples.h"
#include "ui/panels/match.h"

const dev::PanelSamples Match = {
    {&UIGameTips::Info, [] {}, true},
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
