// What is seen of one match: its shuttle, its players, the cameras and what the HUD is told. It
// follows the simulation and never changes it.
#pragma once

#include "match_view/actors/actor_view_mgr.h"
#include "match_view/breaks/battle_view_logic.h"
#include "match_view/rings/rv_auxiliary_show.h"
#include "match_view/rv_badminton_view.h"

class RVGameLogic;

class RVGameView : public engine::Owner {
  public:
    RVGameView(RVGameLogic& gameLogic, RVGameScene& scene);

    RVGameLogic& gameLogic;
    const engine::Ref<RVGameScene> gameScene;
    bool isActive = true;
    Pace pace;

    RVBadmintonView badmintonView;
    ActorViewMgr actorViewMgr;
    std::unique_ptr<BattleViewLogic> viewLogic;  // of an ordinary match
    RVAuxiliaryShow auxiliaryShowMgr;

    // The modes of the game change these.
    virtual void OnStartGame();
    virtual void OnEnterGame();
    virtual void UpdateTime(float deltaTime);
    virtual void ShowScoreUpdate();
    virtual void OnDestroy() { isActive = false; }
    virtual void OnAllFinish();
    void OnLeaveCourt();  // removes the players, the shuttle and the audience
    virtual void OnReady();
    virtual void OnSingleFinish(const FinishState& finishState);
    virtual void OnHitOpAdd(const HitOp&) {}  // the player has swiped

    void OnHit(const HitInfo& info);
    void UpdateScore();
    void PlayAudio(std::string_view key);
    // The cameras follow the player and look at the opponent.
    void InitVirCam();

  protected:
    void PlayWait();  // the player, in place of hints and banners

  private:
    void InitPlayersInfo();
    void CheckShowPopupTips();
};
