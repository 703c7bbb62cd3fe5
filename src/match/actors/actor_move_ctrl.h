// Moves an actor within its half of the court: it runs to a target, or slides back when a strong
// shot throws it back.
#pragma once

#include <string_view>

#include "match/fix/fix64_bounds.h"

class Actor;
class RVGameLogic;

class RVActorMoveCtrl {
  public:
    RVActorMoveCtrl(Actor& actor, const RVGameLogic& logic);

    Fix64_3 target;  // the requested position, which may be outside the bounds
    bool isMoving = false;
    bool hasSwitchedToShortRun = false;
    Fix64 curSpeed;

    void UpdateFrame();
    // Starts a run to the target. When the actor arrives, it plays `finishAni`, or the idle
    // animation if that is empty. If `maxSpeed` is not 0, the actor runs at most this fast.
    void MoveToTarget(const Fix64_3& target, bool toCenter, std::string_view finishAni = {},
                      Fix64 maxSpeed = Fix64::Zero);
    void StopMoving(bool playWait);
    Fix64 GetMoveSpeed() const;
    Fix64_3 ClampToBounds(const Fix64_3& target) const;
    bool IsTargetEqual(const Fix64_3& other) const;
    bool IsToCenter() const { return toCenterFlag_; }

    // Lets the stunned actor slide to this position. The duration is in seconds.
    void SetStunMoveInfo(const Fix64_3& endPosition, Fix64 duration);
    void OnStartStun() { stunEndPos_ = {}; }

    void ForceSync(bool isMoving, const Fix64_3& target);
    void OnReady();
    void OnSingleFinish() { StopMoving(true); }

  private:
    void UpdateMove();
    void UpdateStun();

    Actor& actor_;
    const RVGameLogic& gameLogic_;
    const Fix64Bounds limitBounds_;
    Fix64_3 realTarget_;
    std::string_view finishAni_;
    Fix64 maxSpeed_;  // 0: no limit
    bool toCenterFlag_ = false;

    Fix64_3 stunStartPos_;
    Fix64_3 stunEndPos_;  // zero: the actor does not slide
    Fix64 stunTimer_;
    Fix64 stunLerpFactor_;
};
