// An actor is one of the two players in the simulation of a match. The home actor belongs to the
// player and stands in the half with smaller z. The away actor is the opponent: a robot, a coach or
// a ball launcher.
#pragma once

#include <memory>
#include <string_view>

#include "engine/tasks/life.h"
#include "match/actors/action_base.h"
#include "match/actors/actor_hp_controller.h"
#include "match/actors/actor_info.h"
#include "match/actors/actor_ingame_props.h"
#include "match/actors/actor_move_ctrl.h"
#include "match/ai/actor_ai.h"
#include "match/ai/ai_numerical_correction.h"
#include "match/ai/ai_statistics.h"
#include "match/fix/angle_utils.h"
#include "match/rally/hit_manager.h"
#include "match/rally/swipe_timing.h"

enum class ActorState { NONE, READY, PLAYING, FINISH };

class Actor : public engine::Owner {
  public:
    Actor(RVGameLogic& gameLogic, bool isHomeCourt, std::int64_t id, const ActorInfo& info);

    RVGameLogic& gameLogic;
    const bool isHomeCourt;
    const std::int64_t id;
    ActorInfo actorInfo;

    ActorIngameProps props;
    RVActorMoveCtrl moveCtrl;
    ActorAI actorAI;
    RVHitMgr hitMgr;
    SwipeTiming swipeTiming;  // only used while the player controls this actor
    AINumericalCorrection aiNumericalCorrection;
    ActorHPController hpController;
    AIStatistics aiStatistics;

    ActorState curState = ActorState::NONE;
    std::unique_ptr<ActionBase> curAction;
    bool isPlayerControl;
    bool isCoach = false;  // true: the actor feeds shuttles, like a coach or a ball launcher
    bool isFree = false;
    bool isWait = false;
    bool lockHP = false;
    // True while the actor runs to a position that the player has tapped.
    bool isManualMoving = false;
    Fix64 manualMoveSpeed = Fix64(2);
    // The number of this actor's hits since a strong shot last threw it back. Each hit makes it
    // more likely that this happens again.
    int hitbackCumulativeCount = 0;

    // The actor can't run for a moment after each hit. This stun ends when curStunTime reaches
    // stunEndTime. Both are in seconds.
    bool isStunned = false;
    Fix64 stunEndTime;
    Fix64 curStunTime;

    Configs::BallMachine ballMachine{};  // whether this coach feeds good or bad shots

    std::string_view lastAnimationName;
    bool showPlanToServe = false;

    void UpdateFrame();
    // Starts an action, which replaces the current one. The actor does nothing else until it is
    // finished.
    void StartAction(std::unique_ptr<ActionBase> action);
    void SetState(ActorState state);
    void DoThink() { actorAI.Thinking(); }
    void OnReady();
    void OnSingleFinish();
    void OnFinish();

    bool IsRobot() const { return actorInfo.RobotBehavior() != nullptr; }
    bool IsOpponentHitting() const;
    bool IsInAction() const { return curAction && !curAction->IsFinish(); }
    bool IsLeftServer() const;
    int GetSexType() const;

    Fix64 GetHP() const { return props.GetHp(); }
    Fix64 GetMaxHP() const { return props.GetMaxHp(); }
    bool IsTired() const { return props.IsTired(); }
    bool IsExhausted() const { return props.IsExhausted(); }
    void AddHP(Fix64 delta);
    void ReduceHP(Fix64 amount);
    void LockHP() { lockHP = !lockHP; }
    void SetAIControl();

    void SetPosition(const Fix64_3& position) { props.position = position.ProjectXZ(); }
    void ResetPosition(bool ignoreSpecializeTraining);
    Fix64_3 RandomCenterV3();
    void DoOpMove(const Fix64_3& targetPosition);
    void DoFree(bool free);

    void Stunned(Fix64 duration);
    void DoBaseStuned() { Stunned(props.GetReactionResult()); }

    // Subtracts the stamina that the hit costs. Called when the actor decides to hit.
    void OnHit(const HitInfo& info);
    // Performs the hit. Called at the end of the logic frame.
    void OnDoHit(const HitInfo& info);
    void DoMissHit();

    // Returns L or R: the side of the actor on which the shuttle is.
    Direction SideOfShuttle() const;

    void PlayAnimation(std::string_view name, int blendTime);
    void PlayMoveAnimation(std::string_view name, Fix64 speed);
    void PlanToServe(bool planned);
    void ShowBadminton(bool show);
    // Sends the view the animation that this actor plays, and whether it will serve. Needed if the
    // view of this actor is created after the match has started.
    void SendStateToView();

    ActorFrameInfo ConvertActorInfo() const;
    void ForceSyncActorInfo(const ActorFrameInfo& info);

  private:
    // Stuns the actor after its hit: it can't run for a moment. If the opponent's shots are strong,
    // the actor may also slide away from the net.
    void StunAfterHit();
};
