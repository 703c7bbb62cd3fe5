// The view of one match: its shuttle, players and cameras, and the calls to the HUD. It shows the
// simulation and never changes it.
#pragma once

#include "match_view/breaks/battle_view_logic.h"
#include "match_view/views/actor_view_mgr.h"
#include "match_view/views/rally_signs.h"
#include "match_view/views/rv_auxiliary_show.h"
#include "match_view/views/rv_badminton_view.h"

class RVGameLogic;

class RVGameView : public engine::Owner {
  public:
    RVGameView(RVGameLogic& gameLogic, RVGameScene& scene);

    RVGameLogic& gameLogic;
    const engine::Ref<RVGameScene> gameScene;
    bool isActive = true;
    StepInterpolation interpolation;

    RVBadmintonView badmintonView;
    ActorViewMgr actorViewMgr;
    std::unique_ptr<BattleViewLogic> viewLogic;  // null in lessons and drills
    RVAuxiliaryShow auxiliaryShowMgr;
    RallySigns rallySigns;

    // Called by MatchPresenter and RVBadmintonView. The views of lessons and drills override some
    // of these functions.
    virtual void OnStartGame();
    virtual void OnEnterGame();
    virtual void UpdateTime(float deltaTime);
    virtual void ShowScoreUpdate();
    virtual void OnDestroy() { isActive = false; }
    virtual void OnAllFinish();
    void OnLeaveCourt();  // removes the players, the shuttle and the audience
    virtual void OnReady();
    virtual void OnSingleFinish(const FinishState& finishState);
    // Called when the player has swiped a shot.
    virtual void OnHitOpAdd(const HitOp& op) { rallySigns.OnSwipe(op.shotType); }

    void OnHit(const HitInfo& info);
    // Shows or hides the sign above the player who serves next, and the marked area if this is the
    // home player. Hide them until a serve is possible.
    void ShowServer(bool isShown);
    void UpdateScore();
    void PlayAudio(std::string_view key);
    // Makes the cameras follow the player and look at the opponent.
    void InitVirCam();

  protected:
    void PlayWait();  // plays the player's idle animation

  private:
    void InitPlayersInfo();
    void CheckShowPopupTips();
};
