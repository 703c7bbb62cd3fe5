// One side of a match before it starts. Each actor plays with a copy of its own.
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
    std::string avatar;  // a picture's address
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
    std::string prefabPath;  // the model of a story level's robot; empty for none

    // The records of a computer opponent, A, B and C; none for the player.
    std::vector<RobotBehaviorData> robotBehaviors;
    RobotBehaviorType robotBehaviorType = RobotBehaviorType::A;
    const RobotBehaviorData* RobotBehavior() const {
        return robotBehaviors.empty() ? nullptr
                                      : &robotBehaviors[static_cast<int>(robotBehaviorType)];
    }

    // How a coach or a ball launcher feeds.
    struct {
        float interval = 100;            // logic frames between two shots
        std::vector<int> battingWeight;  // of the rows of BallMachineTypeConf; without them, clears
    } launcher;

    void InitRobot(const RobotData& robot);
    // The ball launcher of a specialised training.
    void InitMachineRobot(int trainingId);
    void InitSkill(const std::vector<int>& skillIds);
    bool HasSkillEffectType(SkillEffectType type) const;

    // Chooses the record that fits the stamina of both sides, in whole points.
    void ChangeRobotBehavior(int selfHp, int robotHp);

  private:
    void SetRobotBehaviors(std::vector<RobotBehaviorData> behaviors);
};
