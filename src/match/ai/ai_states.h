// The states of an actor's AI. Each runs once per logic frame while it is the current one.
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
    // Whether the planned shot can be played now, and whether a planned miss is due.
    bool IsHitableState() const;
    bool IsHitMissState() const;
    // Time slows down while the shuttle is where the player could hit it.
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
    void Forget();  // the shuttle that has come
    // Notes when the ring is lit, and whether a smash that waits was swiped in time.
    void WatchRing(bool isSmash);
    // Tells him that he has swiped long before the shuttle comes.
    void CheckEarlySwipe();
    void SmashAir(bool costsTime);
    void Spoil(bool isEarly);  // the shuttle that comes, by a swipe
    // Whether it comes down so steeply that he can smash it from where he waits for it.
    bool WillRingBeLit() const;

    // Of the shuttle that comes.
    int ringFrame_ = 0;      // in which the ring of a smash was lit; 0: not yet
    bool isTimely_ = false;  // the smash that waits: its ring was lit when it was swiped
    bool isJudged_ = false;  // no swipe for it counts as too early any more
};

class AIPlayingAutoHitState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;

    // Whether a shot that falls there is out and better left alone.
    static bool ThinkingBallIsOutBounds(const RVGameLogic& gameLogic, const Fix64_3& downPoint);

  private:
    void Return();
    void WalkBack();

    Fix64_3 tempTargetCenterPosition_;  // zero: none drawn yet
    Fix64 curWaitTime_;                 // seconds since the own shot
};

// A player without an opponent's orders: in tutorials.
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

// Runs freely and never hits: for tests of movement.
class AIFreeMove : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void OnEnter() override;
};
