// The data of one player or opponent at the start of a match. Each actor has its own copy.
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
    std::string avatar;  // URL of a picture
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
    std::string prefabPath;  // the model of a robot in a story level, or empty

    // The behaviours A, B and C of a robot. Empty for the player.
    std::vector<RobotBehaviorData> robotBehaviors;
    RobotBehaviorType robotBehaviorType = RobotBehaviorType::A;
    const RobotBehaviorData* RobotBehavior() const {
        return robotBehaviors.empty() ? nullptr
                                      : &robotBehaviors[static_cast<int>(robotBehaviorType)];
    }

    // Settings of a ball launcher.
    struct {
        float interval = 100;            // logic frames between two shots
        std::vector<int> battingWeight;  // of the shots in AIGuideAutoServeState; empty: clears
    } launcher;

    void InitRobot(const RobotData& robot);
    // Sets up the ball launcher of a specialized training.
    void InitMachineRobot(int trainingId);
    void InitSkill(const std::vector<int>& skillIds);
    bool HasSkillEffectType(SkillEffectType type) const;

    // Chooses the robot's behaviour by the stamina points of the player and the robot.
    void ChangeRobotBehavior(int selfHp, int robotHp);

  private:
    void SetRobotBehaviors(std::vector<RobotBehaviorData> behaviors);
};
