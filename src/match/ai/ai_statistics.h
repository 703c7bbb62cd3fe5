// Decides how a robot returns the shuttle: the shot, the target, and whether it makes a mistake.
// Mistakes are planned until the player leads by more than handicapValOffset. Then the robot plays
// to win.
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
    // Counts the received shot. Returns whether the return will be of bad quality.
    bool StatisticsAndRandomBadShot(ShotType lastShotType);
    // Counts the return. Returns whether it will be a miss.
    bool CheckMissHit();
    // Returns whether the robot may play that shot again in this rally.
    bool CanPlayAgain(ShotType type) const;
    // Chooses a shot and counts it. Returns None if there is no shot to play yet.
    ShotType GenShotType();
    // Chooses a shot to replace one that was not played, which then no longer counts.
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
    Fix64 Draw(Fix64 least, Fix64 most);

    const Actor& actor_;
    RVGameLogic& gameLogic_;
    int curHitCount_ = 0;  // returns planned in this rally
    ShotTypeStatistic shotShotTypeStatistic_;
    ShotTypeStatistic backShotTypeStatistic_;
};
