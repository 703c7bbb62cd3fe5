// How a computer opponent plays, as the server describes it. Lists may be shorter than the rules
// wish: whoever reads them treats a missing entry as "not planned".
//
// A new field stands in four more places: gameserver/share.proto, local_server/opponents.cpp and
// data/match/match_records.cpp, as the game hears of its opponents from the server, and
// headless/match_content.cpp for matches without one.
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
    std::vector<int> reciveMistake;  // shots received before bad returns, by shot type index
    float mistakeProp = 0;           // per cent
    std::vector<int> reciveCount;    // returns after which it always misses; before which never
    float missProp = 0;              // per cent
    std::vector<int> hitCount;       // most shots of each type index in a point,
    std::vector<int> hitRatio;       // their weights
    std::vector<int> hitLevel;       // and their priorities
    std::vector<float> targetRangeDistance;
    std::vector<int> targetRangeRatio;
    float bullettimeRate = 0;   // how slow bullet time is against it,
    float totalFrameTimes = 0;  // and how long
    std::vector<float> bullettimeHeightlimits;
    int handicapValOffset = 0;  // the player's lead at which it stops erring by plan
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
    std::vector<RobotBehaviorData> behaviors;  // fresh, exhausted, against an exhausted player
    std::vector<int> skillId;
    bool operator==(const RobotData&) const = default;
};
