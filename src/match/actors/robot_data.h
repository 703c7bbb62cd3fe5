// The data of a computer opponent, as the server sends it. Lists may be too short; a missing entry
// means "not planned".
//
// If you add a field, also add it to gameserver/share.proto, local_server/opponents.cpp,
// data/match/match_records.cpp (which reads the server's message) and headless/match_content.cpp
// (for matches without a server).
#pragma once

#include <map>
#include <string>
#include <vector>

enum class HitType { Probability, Priority };
enum class TargetPointType { Range, Fixed };

struct Group2 {
    int x = 0;
    int y = 0;
    bool operator==(const Group2&) const = default;
};

struct RobotBehaviorData {
    int id = 0;
    std::vector<int> reciveMistake;  // by shot type index: received shots before bad returns
    float mistakeProp = 0;           // chance of a bad return, in per cent
    std::vector<int> reciveCount;    // always misses after [0] returns, never before [1]
    float missProp = 0;              // chance of a miss in between, in per cent
    std::vector<int> hitCount;       // by shot type index: the most shots in a rally
    std::vector<int> hitRatio;       // by shot type index: weights
    std::vector<int> hitLevel;       // by shot type index: priorities
    std::vector<float> targetRangeDistance;
    std::vector<int> targetRangeRatio;
    float bullettimeRate = 0;   // factor for the speed of bullet time
    float totalFrameTimes = 0;  // factor for its length
    std::vector<float> bullettimeHeightlimits;
    int handicapValOffset = 0;  // no mistakes on purpose if the player leads by more
    HitType hitType = HitType::Probability;
    TargetPointType targetType = TargetPointType::Range;
    std::vector<Group2> targetCoordinates;
    int hitSpeed = 0;  // a SwipeTimeType
    bool operator==(const RobotBehaviorData&) const = default;
};

struct RobotData {
    int id = 0;
    std::map<int, float> attribute;
    int sex = 0;
    std::map<int, int> equip;
    std::map<int, int> fashion;
    int avatarId = 0;
    std::string nickname;
    int cups = 0;
    int titleId = 0;
    std::vector<RobotBehaviorData> behaviors;  // normal, robot exhausted, player exhausted
    std::vector<int> skillId;
    bool operator==(const RobotData&) const = default;
};
