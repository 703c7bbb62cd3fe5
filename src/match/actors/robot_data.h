// The data of a robot (a computer opponent), as the server sends it. Lists may be too short: a
// missing entry means that the robot does not use this feature.
//
// If you add a field, also add it to gameserver/share.proto, to local_server/opponents.cpp, to
// data/match/match_records.cpp, which reads the server's message, and to match/match_content.cpp,
// which creates robots for matches without a server.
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
    // By shot type index: after receiving more than this many of a shot in a rally, the robot may
    // return it badly.
    std::vector<int> reciveMistake;
    float mistakeProp = 0;  // the chance of such a bad return, in per cent
    // The robot never misses before its return number [1] in a rally, and always after number [0].
    std::vector<int> reciveCount;
    float missProp = 0;         // the chance of a miss between these two, in per cent
    std::vector<int> hitCount;  // by shot type index: the maximum per rally
    std::vector<int> hitRatio;  // by shot type index: the weight in a random choice
    std::vector<int> hitLevel;  // by shot type index: the priority; the highest is tried first
    std::vector<float> targetRangeDistance;
    std::vector<int> targetRangeRatio;
    float bullettimeRate = 0;   // a factor for the speed during bullet time
    float totalFrameTimes = 0;  // a factor for the length of bullet time
    std::vector<float> bullettimeHeightlimits;
    // If the player leads by more points than this, the robot makes no planned mistakes.
    int handicapValOffset = 0;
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
    std::vector<RobotBehaviorData>
        behaviors;  // behaviours A, B and C: normal, without stamina, player without stamina
    std::vector<int> skillId;
    bool operator==(const RobotData&) const = default;
};
