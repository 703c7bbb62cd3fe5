// What a robot decides about its next return: the shot, the aim, and whether it errs. It errs by
// plan, until the player leads by more than the robot's handicap: then it plays to win.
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
    // Whether the return of such a shot is of bad quality.
    bool StatisticsAndRandomBadShot(ShotType lastShotType);
    // Whether the return is a miss.
    bool CheckMissHit();
    // Whether that shot is one of his, and not yet used up in this point.
    bool MayPlay(ShotType type) const;
    // None when there is no shot to play yet.
    ShotType GenShotType();
    // In place of one that was not played after all, and does not count.
    ShotType GenOtherShotType(ShotType planned);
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
    int curHitCount_ = 0;  // returns planned in this point
    ShotTypeStatistic shotShotTypeStatistic_;
    ShotTypeStatistic backShotTypeStatistic_;
};
