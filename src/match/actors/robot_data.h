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
    // How many shots of each type the robot can receive in a rally before it makes mistakes. After
    // that, each return can be bad, with the chance mistakeProp. Indexed by
    // ShotTypeHelper::GetShotTypeIndex().
    //
    // This also decides what players read after a mistake. If, in the robot's first behaviour, the
    // number of clears is lower than that of smashes, they don't read that they should have
    // smashed: see RobotBehaviorHelper::ReturnsSmashesBetter().
    std::vector<int> reciveMistake;
    float mistakeProp = 0;  // per cent
    // When the robot misses the shuttle. Its returns in a rally are counted:
    //   fewer than reciveCount[1]   it never misses
    //   more than reciveCount[0]    it always misses
    //   otherwise                   it misses with the chance missProp
    std::vector<int> reciveCount;
    float missProp = 0;  // per cent
    // The next three lists contain one number for each type of shot. They are indexed by
    // ShotTypeHelper::GetShotTypeIndex().
    std::vector<int> hitCount;  // how often the robot can play the shot in a rally
    std::vector<int> hitRatio;  // the weight of the shot in a random choice
    std::vector<int> hitLevel;  // the priority of the shot; the highest is tried first
    // With TargetPointType::Range, the target of a shot is this far from the player, both sideways
    // and lengthwise, in metres. targetRangeRatio contains the weight of each distance.
    std::vector<float> targetRangeDistance;
    std::vector<int> targetRangeRatio;
    // Bullet time slows the shuttle down so that the player can react. After a shot of this robot,
    // the speed of the shuttle is multiplied by bullettimeRate, and the length of bullet time by
    // totalFrameTimes.
    float bullettimeRate = 0;
    float totalFrameTimes = 0;
    // In drills, bullet time can only begin while the shuttle is between these heights, in metres.
    std::vector<float> bullettimeHeightlimits;
    // If the player leads by more points than this, the robot plays to win: it makes no mistakes
    // until it has returned the shuttle reciveCount[0] times.
    int handicapValOffset = 0;
    HitType hitType = HitType::Probability;
    TargetPointType targetType = TargetPointType::Range;
    // With TargetPointType::Fixed: where the robot aims after the player's first hit in a rally,
    // the second one and so on. x is the row of the grid, from the player's back line, and y the
    // column. After further hits, and for {0, 0}, the robot aims as with TargetPointType::Range.
    std::vector<Group2> targetCoordinates;
    int hitSpeed = 0;  // how long the robot's swipes take: a SwipeTimeType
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
    // The behaviours A, B and C. B is used while the robot has no stamina left, C while the player
    // has none left, and A otherwise.
    std::vector<RobotBehaviorData> behaviors;
    std::vector<int> skillId;
    bool operator==(const RobotData&) const = default;
};
