/*
 * Joins the views of a match and passes the events of the game logic on to the HUD, the banners,
 * the cameras and the scene. UpdateTime() first advances the shared interpolation, from which the
 * shuttle's view takes its position. The shuttle's view calls OnReady(), OnHit() and
 * OnSingleFinish() here as part of handling the same events, so these add only what concerns the
 * whole screen.
 */
#include "match_view/views/rv_game_view.h"

#include "core/app.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/virtual_camera_controller.h"
#include "match_view/cameras/virtual_camera_manager.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"

// The constructor of badmintonView already reads gameLogic through this object, so gameLogic must
// be initialised first. The order of the declarations in the class decides this, not the order of
// this list.
RVGameView::RVGameView(RVGameLogic& logic, RVGameScene& scene)
    : gameLogic(logic),
      gameScene(&scene),
      badmintonView(*this, scene),
      actorViewMgr(*this),
      auxiliaryShowMgr(*this, scene),
      rallySigns(logic) {}

void RVGameView::UpdateTime(float deltaTime) {
    // Must run before the views, or they would draw with the share of the previous frame.
    interpolation.OnFrame(gameLogic, deltaTime);
    badmintonView.UpdateTime(deltaTime);
    MatchHud::Current().UpdateTime(deltaTime);
    if (gameLogic.curState == GameState::ALL_FINISH)
        actorViewMgr.FinishRuns(deltaTime);
    else
        actorViewMgr.UpdateTime(deltaTime);
}

void RVGameView::OnEnterGame() {
    // No time passes, but the manager can match its views to the actors. InitPlayersInfo() below
    // reads these views.
    actorViewMgr.UpdateTime(0);
    MatchHud::Current().Open([this, life = GetLife()] {
        // The HUD may finish opening after this view has been destroyed. `this` must not be used
        // before the check.
        if (life.Ended()) return;
        InitPlayersInfo();
        UpdateScore();
    });
}

void RVGameView::OnStartGame() {
    InitVirCam();
    MatchHud::Current().Open([life = GetLife()] {
        if (!life.Ended()) MatchBanners::Current().GameStart();
    });
}

void RVGameView::InitVirCam() {
    const ActorView* player = actorViewMgr.GetHomeView();
    const ActorView* opponent = actorViewMgr.GetAwayView();
    // Both views are needed: one camera looks at the opponent, and the manager gets the player. If
    // either is missing, the cameras stay as they are.
    if (!gameScene || !player || !opponent) return;
    if (const auto& camera = App::Instance->virCam) {
        camera->follow = gameScene->followTrans ? &gameScene->followTrans->Object() : nullptr;
        camera->lookAt = opponent->Trans();
    }
    if (const auto& cameras = App::Instance->virtualCameraManager)
        cameras->OnEnterGame(player->Trans(), gameScene->badminton.Get());
}

void RVGameView::InitPlayersInfo() {
    for (const ActorView* view : {actorViewMgr.GetAwayView(), actorViewMgr.GetHomeView()})
        if (view) MatchHud::Current().SetPlayerInfo(view->IsHomeCourt(), view->GetActorInfo());
}

void RVGameView::UpdateScore() {
    MatchHud::Current().UpdateScore(gameLogic.statisticsMgr.homeCourtScore,
                                    gameLogic.statisticsMgr.awayCourtScore);
}

void RVGameView::ShowScoreUpdate() {
    MatchHud::Current().BoardCastScore(gameLogic.statisticsMgr.homeCourtScore,
                                       gameLogic.statisticsMgr.awayCourtScore);
}

void RVGameView::OnReady() {
    // The swipe control, the marks on the court and the tips are for the player's own serve. The
    // check for a match point below applies to both servers.
    if (gameLogic.gameData.isHomeCourtServe) {
        const bool isLeft = gameLogic.statisticsMgr.IsServeLeft(true);
        MatchHud::Current().ChangeSlideType(isLeft ? SlideType::ServeL : SlideType::ServeR, true);
        if (gameScene) gameScene->ShowServeAssist(isLeft, ServeAssistType::Normal);
        MatchHud::Current().ShowServeTips();
    }
    CheckShowPopupTips();
}

void RVGameView::ShowServer(bool isShown) {
    const bool isHome = gameLogic.gameData.isHomeCourtServe;
    // The tip above the server appears for either side, the marks on the court only for the
    // player.
    if (const Actor* const server = gameLogic.actorMgr.GetActor(isHome))
        MatchHud::Current().ShowServeTip(*server, isShown);
    if (!gameScene || !isHome) return;
    if (isShown)
        gameScene->ShowServeAssist(gameLogic.statisticsMgr.IsServeLeft(true),
                                   ServeAssistType::Normal);
    else
        gameScene->HideServeAssist();
}

void RVGameView::PlayWait() {
    if (ActorView* const player = actorViewMgr.GetHomeView())
        player->PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitStr(), 0);
}

void RVGameView::CheckShowPopupTips() {
    const RVGameStatistics& score = gameLogic.statisticsMgr;
    // With a scoreMax of 11, `last` is 10: 10:10 shows the play-off, 10:7 a match point for the
    // player and 7:10 one for the opponent, while 9:9 shows nothing. IsInGame() keeps a final
    // score such as 11:7 from counting as a match point.
    const int home = score.homeCourtScore, away = score.awayCourtScore, last = score.scoreMax - 1;
    if (home == away && home >= last)
        MatchBanners::Current().ShowPlayOff();
    else if (gameLogic.IsInGame() && std::max(home, away) >= last)
        MatchBanners::Current().ShowMatchPoint(home > away);
}

void RVGameView::OnHit(const HitInfo& info) {
    // Takes away what OnReady() and ShowServer() have shown for the serve.
    if (info.shotType == ShotType::Serve) {
        MatchHud::Current().FadeOutServeTips(false);
        if (gameScene) gameScene->HideServeAssist();
        MatchHud::Current().HideServeTips();
    }
    MatchHud::Current().OnHit(info);
}

void RVGameView::OnSingleFinish(const FinishState& finishState) {
    MatchHud::Current().OnSingleEnd(finishState);
    actorViewMgr.OnSingleFinish(finishState);
}

void RVGameView::OnAllFinish() {
    if (!gameScene) return;
    // The shuttle is still in the air if the player has left the match during a rally.
    actorViewMgr.OnAllFinish(badmintonView.IsInAir());
    badmintonView.OnAllFinish();
    gameScene->HideServeAssist();
    // The camera set up in InitVirCam() follows this object, which now stops tracking its target.
    if (gameScene->followTrans) gameScene->followTrans->target = nullptr;
}

void RVGameView::OnLeaveCourt() {
    if (gameScene) gameScene->OnAllFinish();
    actorViewMgr.UpdateTime(0);  // removes the players' views, because their actors are gone
}

void RVGameView::PlayAudio(std::string_view key) {
    MatchView::Current().PlaySfx(key);
}
