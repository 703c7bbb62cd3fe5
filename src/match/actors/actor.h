// One of the two players in the simulation. The home actor is controlled by the player and stands
// at smaller z. The away actor is a robot, a coach or a ball launcher.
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
    AINumericalCorrection aiNumericalCorrection;
    ActorHPController hpController;
    AIStatistics aiStatistics;

    ActorState curState = ActorState::NONE;
    std::unique_ptr<ActionBase> curAction;
    bool isPlayerControl;
    bool isCoach = false;  // a coach or a ball launcher
    bool isFree = false;
    bool isWait = false;
    bool lockHP = false;
    bool isManualMoving = false;  // runs to where the player tapped
    Fix64 manualMoveSpeed = Fix64(2);
    int hitbackCumulativeCount = 0;  // hits since the actor was last thrown back

    // After a hit, the actor can't run until curStunTime reaches stunEndTime, in seconds.
    bool isStunned = false;
    Fix64 stunEndTime;
    Fix64 curStunTime;

    Configs::BallMachine ballMachine{};  // whether a coach feeds good or bad shots

    std::string_view lastAnimationName;
    bool showPlanToServe = false;

    void UpdateFrame();
    // Starts an action. Until it is finished, the actor does nothing else.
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

    void OnHit(const HitInfo& info);    // when a hit is decided
    void OnDoHit(const HitInfo& info);  // when the hit is performed
    void DoMissHit();

    Direction SideOfShuttle() const;  // L or R

    void PlayAnimation(std::string_view name, int blendTime);
    void PlayMoveAnimation(std::string_view name, Fix64 speed);
    void PlanToServe(bool planned);
    void ShowBadminton(bool show);
    // Repeats the current animation and the cue to serve for a view that was created late.
    void ReplayCues();

    ActorFrameInfo ConvertActorInfo() const;
    void ForceSyncActorInfo(const ActorFrameInfo& info);

  private:
    // Stuns the actor after a hit. The opponent's force may also throw it back from the net.
    void HitBack();
};
