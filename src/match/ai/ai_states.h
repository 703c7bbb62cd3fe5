// The states of an actor's AI. The current state is updated in each logic frame.
#pragma once

#include "match/ai/actor_ai.h"
#include "match/rally/swipe_timing.h"
#include "match/records/prediction_points.h"

class AIStateBase {
  public:
    AIStateBase(Actor& actor, RVGameLogic& gameLogic) : actor(actor), gameLogic(gameLogic) {}
    virtual ~AIStateBase() = default;

    virtual void UpdateFrame() {}
    virtual void OnExit() { isFinish = true; }
    virtual void OnEnter() { isFinish = false; }

    Actor& actor;
    RVGameLogic& gameLogic;
    bool isFinish = false;

  protected:
    void DoHit();
    // Return whether the planned shot can be played now, and whether a planned miss is due.
    bool IsHitableState() const;
    bool IsHitMissState() const;
    // Slows the shuttle down while the actor could hit it and no shot is planned yet.
    void UpdateBulletTime();
    void AutomaticBallCatchRunning(const PredictionPoints& points);

  private:
    bool IsBulletTiming() const;
    void DoBulletTime();
};

class AIReadyToServeState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;
    void OnEnter() override;
    void OnExit() override;

  private:
    int curFrame_ = 0;
};

class AIReadyBeServedState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void OnEnter() override;
};

class AIPlayingPlayerState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;
    void OnEnter() override;

  private:
    void Return();
    void WalkBack();

    SwipeTiming swipeTiming_{actor, gameLogic};
};

class AIPlayingAutoHitState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;

    // Returns whether a shot that lands there is out, so that it is better not to hit it.
    static bool ThinkingBallIsOutBounds(const RVGameLogic& gameLogic, const Fix64_3& downPoint);

  private:
    void Return();
    void WalkBack();

    Fix64_3 tempTargetCenterPosition_;  // zero: not chosen yet
    Fix64 curWaitTime_;                 // seconds since the actor's own shot
};

// An actor in a tutorial, which returns shuttles but does not walk back after its shots.
class AIFreeState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;
    void OnEnter() override;
    void OnExit() override {}
};

class AIWaitState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void OnEnter() override;
    void OnExit() override {}
};

// The actor can run but never hits, for tests of movement.
class AIFreeMove : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void OnEnter() override;
};
