// Makes a hit of a swipe or of a robot's choice: where the shuttle is struck, how fast and where it
// flies, and how far chance leads it astray. Every number drawn here is part of the match: none may
// be drawn more or less, or in another order.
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

    // Miss when there is nothing to choose from.
    ShotType GetRandomShot(std::span<const ShotWeight> weights);

  private:
    RVGameLogic& gameLogic_;
};

enum class ServeType { Drop, Normal };  // short, long

class RVHitInfoCreator {
  public:
    explicit RVHitInfoCreator(RVGameLogic& gameLogic)
        : gameLogic_(gameLogic), shotRandom_(gameLogic) {}

    // A forceLevel of 0 or more takes the place of the timing's quality. Without isRandom the
    // velocity of a player's hit stays zero.
    HitInfo ConvertCommon(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos, bool isAI,
                          bool isRandom, int forceLevel);
    HitInfo ConvertHitOp2Info(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos,
                              bool isRandom, int forceLevel) {
        return ConvertCommon(op, actor, badmintonPos, false, isRandom, forceLevel);
    }
    HitInfo ConvertAIHitOp2Info(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos) {
        return ConvertCommon(op, actor, badmintonPos, true, true, -1);
    }

    // Speed and direction of a robot's shot to where it wants the shuttle.
    void AimAtTarget(HitInfo& info, const HitShotParam& param, SwipeTimeType time, Actor& actor);

    // What a robot plays: its serve, and its return. A return is empty while there is no shot for
    // it.
    HitOp GetServeHitInfo(const Actor& actor);
    HitOp GenAIHitBack(Actor& actor);
    HitOp GenOtherHitBack(Actor& actor, const HitOp& planned);  // it is the same return
    HitOp GenRandomOp(ShotType shotType, Fix64 angle);
    ServeType GenRandomServeType();

    Fix64 GetHeightAngle(const HitShotParam& param, Fix64 strengthRateResult,
                         SwipeTimeType swipeTimeType, int qualityLevel) const;
    Fix64 CalcBaseSpeed(const HitShotParam& param, SwipeTimeType swipeTimeType, int qualityLevel,
                        Fix64 strengthRateResult, const Actor& actor) const;

    // In degrees: 0 along +x, 90 along +z. As rough as Atan2.
    static Fix64 GetDirectorAngle(const Fix64_3& startPosition, const Fix64_3& endPosition);
    // A drawn angle at which a hit from there flies into the other half.
    Fix64 GetRandomDirection(const Fix64_3& badmintonPosition, const Actor& actor, bool isServe);
    // Less at the net, more at the baselines.
    Fix64 AmendVelocity(Fix64 velocity, const Fix64_3& position) const;

    RVShotRandom& ShotRandom() { return shotRandom_; }

  private:
    int GetQualityLevel(Actor& actor, int forceLevel, bool isAI) const;
    void RandomHitTargetVelocity(HitInfo& hitInfo, const Actor& actor);

    RVGameLogic& gameLogic_;
    RVShotRandom shotRandom_;
};
