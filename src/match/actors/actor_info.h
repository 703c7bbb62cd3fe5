// What a match needs to know about a player or an opponent: name, attributes, equipment, skills
// and, for robots, their behaviour. Each actor has its own copy, which skills may change during the
// match.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "match/actors/actor_info_prop.h"
#include "match/actors/robot_data.h"

namespace Configs {
struct Skill;
struct SkillEffect;
}  // namespace Configs

struct AvatarData {
    std::string avatar;  // the URL of the image
    int avatarId = 0;
};

enum class SkillEffectType : int { AttributeValue = 1, Recover = 7, FlySmash = 8, SmashEffect = 9 };
enum class RobotBehaviorType : int { A, B, C };

struct ActorInfo {
    std::string nickName;
    std::string headUrl;
    AvatarData avatarData;
    int titleId = 0;
    std::map<Configs::EquipPart, int> wearEquipDic;
    std::map<Configs::FashionPart, int> skinDic;
    std::vector<const Configs::Skill*> skillList;
    std::vector<const Configs::SkillEffect*> skillEffectList;
    int score = 0;
    ActorInfoProp attribute;
    int bossId = 0;
    std::int64_t id = 0;
    int sex = 0;
    int drinkId = 0;
    int drinkLevel = 0;
    std::string prefabPath;  // the path of the robot's model; empty outside story levels

    // A robot has the three behaviours A, B and C, one of which is active. The list is empty for
    // the player.
    std::vector<RobotBehaviorData> robotBehaviors;
    RobotBehaviorType robotBehaviorType = RobotBehaviorType::A;
    const RobotBehaviorData* RobotBehavior() const {
        return robotBehaviors.empty() ? nullptr
                                      : &robotBehaviors[static_cast<int>(robotBehaviorType)];
    }

    // Settings of a ball launcher, which feeds shuttles to the player.
    struct {
        float interval = 30;  // logic frames before each shot
        // The weight of each shot in the random choice. If the list is empty, all shots are clears.
        std::vector<int> battingWeight;
    } launcher;

    void InitRobot(const RobotData& robot);
    // Sets up the ball launcher for a drill, by its ID in the table SpecializedTrainingConf.
    void InitMachineRobot(int trainingId);
    void InitSkill(const std::vector<int>& skillIds);
    bool HasSkillEffectType(SkillEffectType type) const;

    // Chooses which of the three behaviours is active. It depends on whether the player or the
    // robot has no stamina left.
    void ChangeRobotBehavior(int selfHp, int robotHp);

  private:
    void SetRobotBehaviors(std::vector<RobotBehaviorData> behaviors);
};
