// Decides how a robot returns the shuttle: which shot it plays, where it aims, and whether it makes
// a mistake. Robots make planned mistakes so that the player can win. If the player leads by more
// points than handicapValOffset, the robot plays to win: it only misses to end a long rally.
#pragma once

#include "match/ai/shot_selection.h"
#include "match/fix/fix64_3.h"

class Actor;

class AIStatistics {
  public:
    AIStatistics(const Actor& actor, RVGameLogic& gameLogic)
        : actor_(actor), gameLogic_(gameLogic) {}

    void Reset();

    bool IsPlayingToWinState() const;
    // Counts a received shot. Returns whether the robot's return will be bad.
    bool StatisticsAndRandomBadShot(ShotType lastShotType);
    // Counts a return of the robot. Returns whether it will miss the shuttle.
    bool CheckMissHit();
    // Returns whether the robot will miss the shuttle that is coming. The first call after each hit
    // of the player decides this.
    bool WillMiss();
    // Returns whether the robot can play this shot again in the current rally.
    bool CanPlayAgain(ShotType type) const;
    // Chooses a shot and counts it. Returns None if the robot can't play any shot yet.
    ShotType GenShotType();
    // Chooses a shot to replace a planned one that was not played. The replaced shot is removed
    // from the count of played shots.
    ShotType GenReplacementShotType(ShotType planned);
    SwipeTimeType GetAISwipeTimeType();
    Fix64_3 GetAITargetPosition(bool isLeft);

  private:
    struct Offset {
        Fix64 x, z;
    };
    Offset GetRandomDistance(const RobotBehaviorData& behavior, bool isLeft);
    Fix64_3 GetRangeTargetPosition(const RobotBehaviorData& behavior, bool isLeft);
    Fix64_3 GetFixedTargetPosition(const RobotBehaviorData& behavior);
    Fix64_3 GetRandomCenterPosition();
    Fix64_3 ConvertGridToWorldPosition(Group2 gridCoord) const;
    Fix64 Draw(Fix64 min, Fix64 max);

    const Actor& actor_;
    RVGameLogic& gameLogic_;
    int curHitCount_ = 0;  // the returns that the robot has planned in this rally
    int decidedHit_ = 0;   // the player's hit in this rally for which willMiss_ was decided
    bool willMiss_ = false;
    ShotTypeStatistic shotShotTypeStatistic_;
    ShotTypeStatistic backShotTypeStatistic_;
};
