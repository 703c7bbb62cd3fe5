/*
 * Runs a chain of checks when the home page opens and whenever MAIN_OPEN_LOOP arrives, and stops
 * at the first that acts. Closing the panel of unlocked features sends that event, so the chain
 * starts again from the top.
 */
#include "ui/lobby/home/main_open_automation.h"

#include "config/tables/enums.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "data/guide/plot_data.h"
#include "data/guide/plot_helper.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/user_datas.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

void MainOpenAutomation::OnRegister() {
    Events().Register(EventsDef::MAIN_OPEN_LOOP, this, &MainOpenAutomation::OnLoop);
}

void MainOpenAutomation::OnLoop() {
    // The order is the priority: if a story starts, the sign-in is not checked and its request
    // stays pending.
    if (UIMain::IsOpen()) CheckStory() || CheckUnlockFunction() || CheckSignIn() || CheckLvGuide();
}

bool MainOpenAutomation::CheckStory() {
    // Looks first for a story that follows the last won level, then for a story of the home page.
    const int won = Datas().battleLvData->PreCurLv();
    if (Datas().plotData->TriggerPlot(Configs::ViceControl::ViceControlType7, won)) return true;
    // Stays 0, which counts as no story, if none is found.
    int story = 0;
    Datas().plotData->TryGetTriggerPlotIdByInterfaceId(Configs::Interface::InterfaceId1, story);
    if (story > 0) PlotHelper::StartPlot(story);
    return story > 0;
}

bool MainOpenAutomation::CheckUnlockFunction() {
    return UIFuncUnlock::ShowNewFeatures();
}

bool MainOpenAutomation::CheckSignIn() {
    // The exchange comes last, so that the request is used up only when the sign-in really opens.
    if (Datas().battleLvData->CloseResult || UISelectLv::IsOpen() ||
        !std::exchange(Datas().activityData->toOpenSign, false))
        return false;
    uisignin::Open();
    return true;
}

bool MainOpenAutomation::CheckLvGuide() {
    if (isEnterBattleReq_ || Datas().battleLvData->BestLv() != 1) return false;
    // Set before the match starts, so that another pass cannot enter level 1 twice.
    isEnterBattleReq_ = true;
    engine::Detach(BattleHelper::EnterLevel(1), "the first match");
    return true;
}
