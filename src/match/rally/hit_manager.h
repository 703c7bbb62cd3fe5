// Decides whether and when an actor hits the shuttle. A planned shot, which comes from a swipe or
// from a robot, waits here until the shuttle is close enough and at the right height.
#pragma once

#include "match/flight/flight_prediction.h"
#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

class RVHitMgr {
  public:
    RVHitMgr(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    // The planned shot, which waits until the shuttle can be hit. SwipeTiming then plays it for the
    // player, and the AI states play it for a robot.
    HitOp waitToHit;

    // Plans the shot that the player has swiped. A serve is hit immediately.
    void DoAccurateHit(const HitOp& op);
    // Plays a shot that the caller has chosen for the opponent, in place of the AI.
    void DoAccurateHitSync(const HitOp& op);
    // Plays the planned shot if the shuttle can be hit now. The quality of the hit is forceLevel
    // or, if that is negative, depends on the distance to the shuttle.
    void TryHitWait(int forceLevel = -1);
    // Serves, or plans a return. Only for robots.
    void TryAIHit();
    // Plans another shot if the shuttle is too low for the planned one but can still be hit. Only
    // for robots.
    void ReplanIfTooLow();
    void ClearWaitHit() { waitToHit = {}; }
    // Sends the events of a hit and subtracts the stamina that it costs. The hit itself follows at
    // the end of the frame or, if isDelay is false, after a call of RVGameLogic::DoSyncHit().
    void DoHit(HitInfo hitInfo, bool isDelay);

    bool IsHitTimingAvaild(const Fix64_3& position) const;
    bool IsHitTimingAvaildByType(const Fix64_3& position, ShotType shotType) const;
    bool IsHitTimingReady(const Fix64_3& position) const;
    // Returns whether the actor can play this shot while the shuttle is at this position.
    bool IsHitable(const Fix64_3& position, ShotType planned) const;
    // Return the number of the logic frame in which the planned or the given shot will be hit, or 0
    // if it will not be hit within maxFrames. They assume that the actor does not move. Frames are
    // counted like RVGameLogic::gameFrame, which is the number of the next frame.
    int GetHitFrame() const { return GetHitFrame(waitToHit); }
    int GetHitFrame(const HitOp& shot, int maxFrames = PredictedFlight::MaxFrames) const;
    bool IsHitPerfectTiming(const Fix64_3& position) const;
    bool HeightBelowOptimalAlert(const Fix64_3& position, ShotType shotType) const;
    bool IsDistanceAvaild(const Fix64_3& position, Fix64 checkDistance) const;
    bool IsTimingQualityAvaild(Fix64 height, ShotType shotType) const;
    Fix64 GetTargetHitHeight(ShotType shotType, const Fix64_3& position,
                             SwipeTimeType swipeTimeType) const;

    bool IsSmashTimingAvaildByBase(const Fix64_3& position) const;
    bool IsInFlySmashState() const;
    bool PredictIsInFlySmashState() const;

    bool IsHitInActorLeft(Fix64 hitPosX) const;
    // Plays the animation of a failed shot, but only for the player's actor.
    void HandleHitFailure(ShotType shotType);
    void PlayHitAnimation(ShotType shotType);

  private:
    bool IsInFlySmashState(Fix64 height) const;
    bool IsReadyFor(const HitOp& shot, const Fix64_3& position) const;
    // Returns whether leaveFrame was less than `after` seconds ago, or enterFrame will come in less
    // than `before` seconds. Ignores a frame that is 0.
    bool IsWithinTolerance(int leaveFrame, Fix64 after, int enterFrame, Fix64 before) const;

    Actor& actor_;
    RVGameLogic& gameLogic_;
};
