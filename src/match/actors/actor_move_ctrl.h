// Lets an actor run within its half of the court, or slide back after a strong shot.
#pragma once

#include <string_view>

#include "match/fix/fix64_bounds.h"

class Actor;
class RVGameLogic;

class RVActorMoveCtrl {
  public:
    RVActorMoveCtrl(Actor& actor, const RVGameLogic& logic);

    Fix64_3 target;  // as requested; the actor stops at the bounds
    bool isMoving = false;
    bool hasSwitchedToShortRun = false;
    Fix64 curSpeed;

    void UpdateFrame();
    // Starts a run. On arrival the animation is played, or the idle animation if it is empty.
    void MoveToTarget(const Fix64_3& target, bool toCenter, std::string_view finishAni = {});
    void StopMoving(bool playWait);
    Fix64 GetMoveSpeed() const;
    Fix64_3 ClampToBounds(const Fix64_3& target) const;
    bool IsTargetEqual(const Fix64_3& other) const;
    bool IsToCenter() const { return toCenterFlag_; }

    // Lets the stunned actor slide to that position within that many seconds.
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
    bool toCenterFlag_ = false;

    Fix64_3 stunStartPos_;
    Fix64_3 stunEndPos_;  // zero: no slide
    Fix64 stunTimer_;
    Fix64 stunLerpFactor_;
};
