// Turns a planned shot (HitOp), which comes from a swipe or a robot, into a hit (HitInfo): where
// the shuttle is hit, how fast and in which direction it flies, and how far it deviates at random.
// Do not change the number or the order of the random draws, because all later events of a match
// depend on them.
#pragma once

#include <span>

#include "match/records/hit_info.h"
#include "match/tuning/actor_tuning.h"
#include "match/tuning/hit_tuning.h"

class Actor;
class RVGameLogic;

class RVShotRandom {
  public:
    explicit RVShotRandom(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    // Chooses a random shot by weight. Returns Miss if the list is empty.
    ShotType GetRandomShot(std::span<const ShotWeight> weights);

  private:
    RVGameLogic& gameLogic_;
};

enum class ServeType { Drop, Normal };  // a short serve, a long serve

class RVHitInfoCreator {
  public:
    explicit RVHitInfoCreator(RVGameLogic& gameLogic)
        : gameLogic_(gameLogic), shotRandom_(gameLogic) {}

    // Turns a planned shot into a hit. The quality of the hit is forceLevel or, if that is
    // negative, depends on the distance between the actor and the shuttle. The velocity of a
    // player's shot (isAI = false) is only calculated if isRandom is true. It then includes a
    // random deviation.
    HitInfo ConvertCommon(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos, bool isAI,
                          bool isRandom, int forceLevel);
    HitInfo ConvertHitOp2Info(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos,
                              bool isRandom, int forceLevel) {
        return ConvertCommon(op, actor, badmintonPos, false, isRandom, forceLevel);
    }
    HitInfo ConvertAIHitOp2Info(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos) {
        return ConvertCommon(op, actor, badmintonPos, true, true, -1);
    }

    // Removes the random deviation of the player's shot. If the shot would still fly into the net
    // or out, changes it until it lands inside. Serves towards the wrong side stay as they are.
    void KeepInside(HitInfo& info) const;

    // Sets the speed and the direction of a robot's shot so that it lands at the target that the
    // robot chooses.
    void AimAtTarget(HitInfo& info, const HitShotParam& param, SwipeTimeType time, Actor& actor);

    // Return the shot that a robot plans: a serve, a return, or a return that replaces `planned`.
    // GenAIHitBack() returns an empty shot if the robot can't play any yet, unless it will miss.
    HitOp GetServeHitInfo(const Actor& actor);
    HitOp GenAIHitBack(Actor& actor);
    HitOp GenReplacementHitBack(Actor& actor, const HitOp& planned);

    HitOp GenRandomOp(ShotType shotType, Fix64 angle);
    ServeType GenRandomServeType();

    Fix64 GetHeightAngle(const HitShotParam& param, Fix64 strengthRateResult,
                         SwipeTimeType swipeTimeType, int qualityLevel) const;
    Fix64 CalcBaseSpeed(const HitShotParam& param, SwipeTimeType swipeTimeType, int qualityLevel,
                        Fix64 strengthRateResult, const Actor& actor) const;

    // Returns the direction from one point to another in degrees: 0 along +x, 90 along +z. The
    // result is only as precise as Fix64::Atan2().
    static Fix64 GetDirectorAngle(const Fix64_3& startPosition, const Fix64_3& endPosition);
    // Returns a random direction, in degrees, from this position into the opponent's half.
    Fix64 GetRandomDirection(const Fix64_3& badmintonPosition, const Actor& actor, bool isServe);
    // Returns the speed adapted to the position: lower near the net, higher near the baselines.
    Fix64 AmendVelocity(Fix64 velocity, const Fix64_3& position) const;

    RVShotRandom& ShotRandom() { return shotRandom_; }

  private:
    int GetQualityLevel(Actor& actor, int forceLevel, bool isAI) const;
    // Adds a random deviation to a hit.
    void RandomHitTargetVelocity(HitInfo& hitInfo, const Actor& actor);

    RVGameLogic& gameLogic_;
    RVShotRandom shotRandom_;
};
