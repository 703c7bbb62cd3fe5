// Chooses the next shot of a robot: at random by weight, or by priority. Each shot can only be
// played a limited number of times per rally.
#pragma once

#include <array>
#include <boost/container/static_vector.hpp>

#include "match/actors/robot_data.h"
#include "match/fix/fix64.h"
#include "match/records/shot_type.h"

class RVGameLogic;

// Counts how often each shot was played or received.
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
    // Return values from the robot's data: how often it can play this shot in a rally, and the
    // weight and the priority of the shot. They return -1 if the data contains no value for this
    // shot.
    static int GetHitCount(const RobotBehaviorData& record, ShotType type);
    static int GetHitRatio(const RobotBehaviorData& record, ShotType type);
    static int GetHitLevel(const RobotBehaviorData& record, ShotType type);

    // Returns whether the robot returns smashes better than clears. Players then don't read that
    // they should have smashed. Pass the robot's first behaviour: the others only apply while the
    // player or the robot is exhausted.
    static bool ReturnsSmashesBetter(const RobotBehaviorData& record);

    static bool IsHitConfigValid(const RobotBehaviorData& record);
    // Returns the shots sorted by priority, the lowest first.
    static boost::container::static_vector<ShotType, 4> GetShotTypesByPriority(
        const RobotBehaviorData& record);
};

class ShotSelectionHelper {
  public:
    // Chooses a shot. Returns None if the robot can't play any shot yet; call it again in a later
    // frame.
    static ShotType GenerateShotType(const RobotBehaviorData& record, RVGameLogic& gameLogic,
                                     const ShotTypeStatistic& played);
    // Like ShotTypeHelper::GetShotTypeIndex(), but returns -1 for a miss, and for types that
    // include the hand, such as Drop_Far_BackHand.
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
