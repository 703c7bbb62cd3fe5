// The states of an actor's AI, such as serving, playing or waiting. The current state is updated in
// each logic frame.
#pragma once

#include "match/ai/actor_ai.h"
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
    // Returns whether the planned shot can be played now.
    bool IsHitableState() const;
    // Returns whether the actor has to swing and miss now, because a miss is planned.
    bool IsHitMissState() const;
    // Starts bullet time, which slows the shuttle down, when the actor could hit the shuttle but no
    // shot is planned. Ends bullet time as soon as a shot is planned.
    void UpdateBulletTime();
    void AutomaticBallCatchRunning(const PredictionPoints& points);
    // Starts to walk to the middle of the actor's half, unless the actor is already moving.
    void WalkToMiddle(std::string_view finishAni = {});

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
    void UpdateFrame() override;
    void OnEnter() override;
};

class AIPlayingPlayerState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;
    void OnExit() override;

  private:
    void Return();
    void WalkBack();
};

class AIPlayingAutoHitState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;

    // Returns whether a shuttle that lands at this point is out. The actor should not hit such a
    // shuttle.
    static bool ThinkingBallIsOutBounds(const RVGameLogic& gameLogic, const Fix64_3& downPoint);

  private:
    void Return();
    // Moves a robot that will miss, so that players see why: it first runs to a wrong place, and
    // turns back so late that it can only stretch for the shuttle.
    void RunTooLate(const PredictionPoints& points);
    void WalkBack();

    Fix64_3 tempTargetCenterPosition_;  // the position to return to; zero: not chosen yet
    Fix64 curWaitTime_;                 // seconds since the actor's last hit
    const Fix64_3* mistake_ = nullptr;  // where RunTooLate() runs to; null: not chosen yet
};

// The state of the player's actor in lessons. It returns shuttles, but walks back to the middle of
// its half only after the rally.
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

// The state of the player's actor in the match that tests movement. It runs to tapped positions,
// but never hits.
class AIFreeMove : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void OnEnter() override;
};
