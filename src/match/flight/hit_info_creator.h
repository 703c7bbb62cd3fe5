// Turns a swipe or a robot's choice into a hit: where the shuttle is hit, how fast and where it
// flies, and how far it deviates at random. Do not change the number or the order of the random
// draws: all later events of a match depend on them.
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

    // Chooses a shot by weight. Returns Miss if the list is empty.
    ShotType GetRandomShot(std::span<const ShotWeight> weights);

  private:
    RVGameLogic& gameLogic_;
};

enum class ServeType { Drop, Normal };  // short, long

class RVHitInfoCreator {
  public:
    explicit RVHitInfoCreator(RVGameLogic& gameLogic)
        : gameLogic_(gameLogic), shotRandom_(gameLogic) {}

    // A forceLevel of 0 or more replaces the quality that follows from the timing. If isRandom is
    // false, the velocity of a player's hit stays zero.
    HitInfo ConvertCommon(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos, bool isAI,
                          bool isRandom, int forceLevel);
    HitInfo ConvertHitOp2Info(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos,
                              bool isRandom, int forceLevel) {
        return ConvertCommon(op, actor, badmintonPos, false, isRandom, forceLevel);
    }
    HitInfo ConvertAIHitOp2Info(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos) {
        return ConvertCommon(op, actor, badmintonPos, true, true, -1);
    }

    // Sets the speed and the direction of a robot's shot towards its target.
    void AimAtTarget(HitInfo& info, const HitShotParam& param, SwipeTimeType time, Actor& actor);

    // Return what a robot plays: its serve, its return, and a return that replaces a planned one.
    // GenAIHitBack() returns an empty shot while there is nothing to play.
    HitOp GetServeHitInfo(const Actor& actor);
    HitOp GenAIHitBack(Actor& actor);
    HitOp GenReplacementHitBack(Actor& actor, const HitOp& planned);
    HitOp GenRandomOp(ShotType shotType, Fix64 angle);
    ServeType GenRandomServeType();

    Fix64 GetHeightAngle(const HitShotParam& param, Fix64 strengthRateResult,
                         SwipeTimeType swipeTimeType, int qualityLevel) const;
    Fix64 CalcBaseSpeed(const HitShotParam& param, SwipeTimeType swipeTimeType, int qualityLevel,
                        Fix64 strengthRateResult, const Actor& actor) const;

    // Returns degrees: 0 along +x, 90 along +z. Only as precise as Fix64::Atan2().
    static Fix64 GetDirectorAngle(const Fix64_3& startPosition, const Fix64_3& endPosition);
    // Returns a random direction, in degrees, from there into the opponent's half.
    Fix64 GetRandomDirection(const Fix64_3& badmintonPosition, const Actor& actor, bool isServe);
    // Reduces the speed near the net and increases it near the baselines.
    Fix64 AmendVelocity(Fix64 velocity, const Fix64_3& position) const;

    RVShotRandom& ShotRandom() { return shotRandom_; }

  private:
    int GetQualityLevel(Actor& actor, int forceLevel, bool isAI) const;
    void RandomHitTargetVelocity(HitInfo& hitInfo, const Actor& actor);

    RVGameLogic& gameLogic_;
    RVShotRandom shotRandom_;
};
