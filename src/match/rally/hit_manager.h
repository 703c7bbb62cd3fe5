// Decides whether and when an actor hits the shuttle. A swipe, or the choice of a robot, waits here
// until the shuttle is within reach and at the right height.
#pragma once

#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

class RVHitMgr {
  public:
    RVHitMgr(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    // The shot that waits until the shuttle can be hit. SwipeTiming then plays it for the player,
    // the AI states for a robot.
    HitOp waitToHit;
    // True after the player swiped too early for this shuttle or smashed the air: the hit will be
    // bad, and no ring is lit for this shuttle.
    bool willHitBadly = false;

    // Stores the shot of a player's swipe. A serve is hit at once.
    void DoAccurateHit(const HitOp& op);
    // Plays a shot of an opponent that is controlled from outside.
    void DoAccurateHitSync(const HitOp& op);
    // Plays the waiting shot if the shuttle can be hit now. The quality is forceLevel, or depends
    // on the timing if that is negative.
    void TryHitWait(int forceLevel = -1);
    // For robots: serves, or plans the return.
    void TryAIHit();
    // For robots: plans another shot if the shuttle is already too low for the planned one but can
    // still be hit.
    void ReplanIfTooLow();
    void ClearWaitHit() { waitToHit = {}; }
    // Reports a hit and subtracts its stamina. The hit is performed after the logic frame, or after
    // RVGameLogic::DoSyncHit() if isDelay is false.
    void DoHit(HitInfo hitInfo, bool isDelay);

    bool IsHitTimingAvaild(const Fix64_3& position) const;
    bool IsHitTimingAvaildByType(const Fix64_3& position, ShotType shotType) const;
    bool IsHitTimingReady(const Fix64_3& position) const;
    // Returns whether an actor that has planned this shot can hit the shuttle at that position.
    bool IsHitable(const Fix64_3& position, ShotType planned) const;
    // Return the logic frame in which the waiting or the given shot will be hit if the actor stays
    // in place, or 0 if it won't be hit. The next frame is gameFrame.
    int GetHitFrame() const { return GetHitFrame(waitToHit); }
    int GetHitFrame(const HitOp& shot) const;
    // Returns whether the ring for smashes is lit: a smash swiped now would be hit within a second.
    bool IsSmashRingLit() const;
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
    // Plays the animation of a failed shot if the player controls the actor.
    void HandleHitFailure(ShotType shotType);
    void PlayHitAnimation(ShotType shotType);

  private:
    bool IsInFlySmashState(Fix64 height) const;
    bool IsReadyFor(const HitOp& shot, const Fix64_3& position) const;
    // Returns whether the current frame is less than `after` seconds after leaveFrame or less than
    // `before` seconds before enterFrame. Frames that are 0 don't count.
    bool IsWithinTolerance(int leaveFrame, Fix64 after, int enterFrame, Fix64 before) const;

    Actor& actor_;
    RVGameLogic& gameLogic_;
};
