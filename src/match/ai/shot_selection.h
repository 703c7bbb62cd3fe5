// Which shot a robot plays next: by weight or by priority, within what its record allows in a
// point.
#pragma once

#include <array>
#include <boost/container/static_vector.hpp>

#include "match/actors/robot_data.h"
#include "match/fix/fix64.h"
#include "match/records/shot_type.h"

class RVGameLogic;

// How often each shot has been played or received.
class ShotTypeStatistic {
  public:
    int& operator[](ShotType type) { return counts_[Index(type)]; }
    int operator[](ShotType type) const { return counts_[Index(type)]; }

  private:
    static int Index(ShotType type) {
        return (static_cast<int>(type) & 15) | (ShotTypeHelper::IsBackHand(type) ? 16 : 0);
    }
    std::array<int, 32> counts_{};
};

class RobotBehaviorHelper {
  public:
    // The entry of a shot in a list of the record, -1 when there is none.
    static int GetHitCount(const RobotBehaviorData& record, ShotType type);
    static int GetHitRatio(const RobotBehaviorData& record, ShotType type);
    static int GetHitLevel(const RobotBehaviorData& record, ShotType type);
    static bool IsHitConfigValid(const RobotBehaviorData& record);
    // The shots that the record ranks, the lowest level first.
    static boost::container::static_vector<ShotType, 4> GetShotTypesByPriority(
        const RobotBehaviorData& record);
};

class ShotSelectionHelper {
  public:
    // None when nothing that the record wants can be played now: ask again later.
    static ShotType GenerateShotType(const RobotBehaviorData& record, RVGameLogic& gameLogic,
                                     const ShotTypeStatistic& played);
    // Only of shots without a hand, and not of misses.
    static constexpr int GetShotTypeIndex(ShotType type) {
        return type == ShotTypeHelper::GetBaseShotType(type) && type != ShotType::Miss
                   ? ShotTypeHelper::GetShotTypeIndex(type)
                   : -1;
    }
    static bool HasAvailableHitCount(ShotType type, const RobotBehaviorData& record,
                                     const ShotTypeStatistic& played);

  private:
    static ShotType GenerateProbabilityShot(const RobotBehaviorData& record, RVGameLogic& gameLogic,
                                            const ShotTypeStatistic& played);
    static ShotType GeneratePriorityShot(const RobotBehaviorData& record, RVGameLogic& gameLogic,
                                         const ShotTypeStatistic& played);
};
