// Decides whether and when an actor's shot is struck. A swipe, or a robot's choice, waits here
// until the shuttle is within reach and at the right height.
#pragma once

#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

class RVHitMgr {
  public:
    RVHitMgr(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    // The shot that waits to be played. Return() in ai/ai_states.cpp strikes it when its moment has
    // come, for people, too.
    HitOp waitToHit;
    // The player has swiped too early at the shuttle that comes, or smashed the air: he hits it
    // badly, and no ring is lit for it.
    bool isSpoilt = false;

    // The player's swipe. A serve is tried at once, and only once.
    void DoAccurateHit(const HitOp& op);
    // The same from an opponent who is fed from outside.
    void DoAccurateHitSync(const HitOp& op);
    // Plays the waiting shot if its moment has come, as well as the moment allows or as forceLevel
    // says.
    void TryHitWait(int forceLevel = -1);
    // A robot's turn: it serves, or plans its return.
    void TryAIHit();
    // A robot whose planned shot can no longer be played plans another one, as long as there is
    // one.
    void TryPlanAnew();
    void ClearWaitHit() { waitToHit = {}; }
    // Announces a hit and charges it. It is carried out at the end of the logic frame, or, without
    // a delay, when the other side says so.
    void DoHit(HitInfo hitInfo, bool isDelay);

    bool IsHitTimingAvaild(const Fix64_3& position) const;
    bool IsHitTimingAvaildByType(const Fix64_3& position, ShotType shotType) const;
    bool IsHitTimingReady(const Fix64_3& position) const;
    // Whether an actor plays a shot of that type when the shuttle is there.
    bool IsHitable(const Fix64_3& position, ShotType planned) const;
    // The logic frame in which the waiting shot will be hit, or another one in its place, if the
    // actor stays where he is; the next one is gameFrame. 0: he will not hit it.
    int GetHitFrame() const { return GetHitFrame(waitToHit); }
    int GetHitFrame(const HitOp& shot) const;
    // Whether a smash that is swiped now will be hit within a second. That is when its ring is lit.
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
    // The player's actor plays its failed shot.
    void HandleHitFailure(ShotType shotType);
    void PlayHitAnimation(ShotType shotType);

  private:
    bool IsInFlySmashState(Fix64 height) const;
    bool IsReadyFor(const HitOp& shot, const Fix64_3& position) const;
    // Whether the present frame is that close to one that the prediction marked: after it, before.
    bool IsNear(int leaveFrame, Fix64 after, int enterFrame, Fix64 before) const;

    Actor& actor_;
    RVGameLogic& gameLogic_;
};
