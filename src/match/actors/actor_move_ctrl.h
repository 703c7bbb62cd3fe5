// Runs an actor over its half of the court; while the actor is stunned, slides it back instead.
#pragma once

#include <string_view>

#include "match/fix/fix64_bounds.h"

class Actor;
class RVGameLogic;

class RVActorMoveCtrl {
  public:
    RVActorMoveCtrl(Actor& actor, const RVGameLogic& logic);

    Fix64_3 target;  // as asked; the run ends where the bounds allow
    bool isMoving = false;
    bool hasSwitchedToShortRun = false;
    Fix64 curSpeed;

    void UpdateFrame();
    // The animation is played on arrival; without one the actor stands idle.
    void MoveToTarget(const Fix64_3& target, bool toCenter, std::string_view finishAni = {});
    void StopMoving(bool playWait);
    Fix64 GetMoveSpeed() const;
    Fix64_3 ClampToBounds(const Fix64_3& target) const;
    bool IsTargetEqual(const Fix64_3& other) const;
    bool IsToCenter() const { return toCenterFlag_; }

    // A slide to where a hit throws the actor back, for as long as that takes.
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
