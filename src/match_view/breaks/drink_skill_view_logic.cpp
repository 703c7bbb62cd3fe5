/*
 * Event handlers share one list, drinkSkillInfos. Drinks by home actors are appended to it, and a
 * list with entries makes the ready event pause the game and start the scene. The end event, the
 * fallback callback and the end of the battle all go through OnDrinkEnd, which empties the list
 * and resumes the game.
 */
#include "match_view/breaks/drink_skill_view_logic.h"

#include "core/analytics_reports.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"

void DrinkSkillViewLogic::OnInit(BattleViewLogic& battleViewLogic) {
    BattleViewLogicBase::OnInit(battleViewLogic);
    RegisterSkillEvent();
}

void DrinkSkillViewLogic::RegisterSkillEvent() {
    EventDispatcher& events = Events();
    events.Register(EventsDef::ON_READY_FROM_SINGLE_FINISH, this,
                    &DrinkSkillViewLogic::OnReadyFromSingleFinish);
    events.Register(EventsDef::ON_DRINK_TRIGGER_SKILL, this, &DrinkSkillViewLogic::OnDrinkSkill);
    events.Register(EventsDef::ON_DRINK_VIEW_LOGIC_END, this, &DrinkSkillViewLogic::OnDrinkEnd);
    events.Register(EventsDef::ON_BATTLE_END, this, &DrinkSkillViewLogic::OnBattleEnd);
}

// Drinks by away actors are neither shown nor reported.
void DrinkSkillViewLogic::OnDrinkSkill(Actor* actor, int skillId, int leftNum) {
    if (!actor->isHomeCourt) return;
    drinkSkillInfos.push_back({actor->actorInfo, skillId, leftNum});
    const RVGameStatistics& score = actor->gameLogic.statisticsMgr;
    AnalyticsReports::Current().ReportTovikEvent(
        "player_drink", {{"player_hp_current", static_cast<float>(actor->GetHP())},
                         {"player_hp_max", static_cast<float>(actor->GetMaxHP())},
                         {"match_score_player", std::int64_t{score.homeCourtScore}},
                         {"match_score_bot", std::int64_t{score.awayCourtScore}}});
}

void DrinkSkillViewLogic::OnReadyFromSingleFinish() {
    // Returns before the pause, so a rally without drinks leads straight to the next serve.
    if (drinkSkillInfos.empty()) return;
    BattleManager::GetInstance().PauseGame();
    // The scene may have to wait, for example for a coach's banner.
    if (RVGameView* const view = RVGameScene::CurView()) view->ShowServer(false);
    // The callback holds a plain this pointer and may run after this part is destroyed. The
    // captured life tells it so before it touches any member.
    DrinkScene::Current().ShowDrinks(drinkSkillInfos, [this, life = GetLife()] {
        if (life.Ended()) return;
        // This callback runs if the scene can't be shown. The drinks take effect anyway.
        Dispatch(EventsDef::ON_DRINK_FINISH);
        OnDrinkEnd();
    });
}

void DrinkSkillViewLogic::OnDrinkEnd() {
    drinkSkillInfos.clear();
    BattleManager::GetInstance().ContinueGame();
    RVGameView* const view = RVGameScene::CurView();
    // The server was hidden when the scene was requested. It comes back only in READY, so a battle
    // that ends meanwhile doesn't show it again.
    if (view && view->gameLogic.curState == GameState::READY) view->ShowServer(true);
}

void DrinkSkillViewLogic::OnBattleEnd() {
    OnDrinkEnd();
    DrinkScene::Current().EndDrinks();
}
