/*
 * Fills in the data of an opponent, either from a robot's record or from the tables for a ball
 * launcher, and switches between a robot's behaviours during the match. Both ways of setting it up
 * replace the behaviours, launcher settings, attributes, equipment and skills, so an object can be
 * used again. Skills and effects are kept as pointers to table rows, which must therefore outlive
 * this object. Rows that are not found don't stop the setup: defaults remain, or the entry is left
 * out.
 */
#include "match/actors/actor_info.h"

#include "config/tables/ball_machine_behavior_conf.h"
#include "config/tables/ball_machine_conf.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/skill.h"
#include "config/tables/skill_effect.h"
#include "config/tables/specialized_training_conf.h"
#include "match/match_log.h"
#include "match/player_facts.h"

void ActorInfo::SetRobotBehaviors(std::vector<RobotBehaviorData> behaviors) {
    // A robot always has three behaviours. The last one is copied for those that are missing.
    if (behaviors.empty()) behaviors.emplace_back();
    // RobotBehavior uses the type as an index without a check, so there must be an entry for A, B
    // and C. A longer list is cut to its first three.
    behaviors.resize(3, behaviors.back());
    robotBehaviors = std::move(behaviors);
    robotBehaviorType = RobotBehaviorType::A;
}

void ActorInfo::InitRobot(const RobotData& robot) {
    id = robot.id;
    SetRobotBehaviors(robot.behaviors);
    launcher = {};
    sex = robot.sex;
    nickName = robot.nickname;
    titleId = robot.titleId;
    score = robot.cups;
    avatarData.avatarId = robot.avatarId;
    headUrl = PlayerFacts::Current().GetRobotHeadUrl(robot.avatarId);
    if (PlayerFacts::Current().IsPVE()) {
        const Configs::RobotNumericConf* row = RobotNumericConfManager::Get(robot.id);
        if (row)
            RVGameLog::Log("关卡机器人数值表Id:{} 模型名:{}", row->Id,
                           row->CharacterModelResources);
        else
            engine::Log::Warning("Match", "robot {} is not in the table RobotNumericConf",
                                 robot.id);
        prefabPath =
            row && !row->CharacterModelResources.empty()
                ? "AssetRaw/Art/Character/Npc/Prefabs/" + row->CharacterModelResources + ".prefab"
                : "";
    }
    // Add sums up, so old values must be cleared first. If an attribute occurs twice in the
    // robot's data, both values count.
    attribute = {};
    // IDs outside the table of attributes are skipped, because Add doesn't check its index. The
    // value is limited before the cast, since a float that doesn't fit into an int has no defined
    // result: 3e9 becomes 1000000000.
    for (const auto& [attr, value] : robot.attribute)
        if (attr >= 1 && attr <= static_cast<int>(Configs::Attribute::AttributeSpeedRatio))
            attribute.Add(static_cast<Configs::Attribute>(attr),
                          static_cast<int>(std::clamp(value, -1e9f, 1e9f)));
    wearEquipDic.clear();
    for (const auto& [part, equip] : robot.equip)
        wearEquipDic[static_cast<Configs::EquipPart>(part)] = equip;
    skinDic.clear();
    for (const auto& [part, item] : robot.fashion)
        skinDic[static_cast<Configs::FashionPart>(part)] = item;
    InitSkill(robot.skillId);
}

void ActorInfo::InitMachineRobot(int trainingId) {
    // Three lookups lead from the drill to the machine and on to its behaviour. If one fails, the
    // later ones give null too, and the defaults are used.
    const Configs::SpecializedTrainingConf* training =
        SpecializedTrainingConfManager::Get(trainingId);
    const Configs::BallMachineConf* machine =
        training ? BallMachineConfManager::Get(training->ServeBotId) : nullptr;
    const Configs::BallMachineBehaviorConf* row =
        machine ? BallMachineBehaviorConfManager::Get(machine->BallMachineBehavior) : nullptr;

    RobotBehaviorData behavior;
    if (row) {
        behavior.targetRangeDistance = row->TargetRangeDistance;
        behavior.targetRangeRatio = row->TargetRangeRatio;
        // In the table BallMachineBehaviorConf, the names of the columns BullettimeRate and
        // TotalFrameTimes are swapped.
        behavior.totalFrameTimes = row->BullettimeRate;
        behavior.bullettimeRate = row->TotalFrameTimes;
        behavior.bullettimeHeightlimits = row->BullettimeHeightlimits;
    }
    // The single behaviour is copied to all three places, so a change of behaviour makes no
    // difference to a launcher.
    SetRobotBehaviors({behavior});
    // The reset comes before the table values. Without a machine, the interval is therefore 30.
    launcher = {};
    if (machine) launcher.interval = machine->Interval;
    if (row) launcher.battingWeight = row->BattingWeight;
    id = sex = titleId = score = 1;
    nickName.clear();
    headUrl = PlayerFacts::Current().GetRobotHeadUrl(10001);
    attribute = {};
    // The ratios among these are 1 per mille, which adds nothing to a base value below 1000.
    for (int i = 1; i < 40; ++i) attribute.Add(static_cast<Configs::Attribute>(i), 1);
    // The assignment replaces the 1 from the loop instead of adding to it.
    if (machine) attribute[Configs::Attribute::AttributePower] = machine->Strength;
    wearEquipDic.clear();
    skinDic.clear();
    // An empty list removes the skills and effects of an earlier setup.
    InitSkill({});
}

// An unknown skill is logged and skipped. An unknown effect is skipped without a message. If two
// skills share an effect, it is in the list twice.
void ActorInfo::InitSkill(const std::vector<int>& skillIds) {
    skillList.clear();
    skillEffectList.clear();
    for (const int skillId : skillIds) {
        const Configs::Skill* skill = SkillManager::Get(skillId);
        if (!skill) {
            engine::Log::Warning("Match", "skill {} is not in the table Skill", skillId);
            continue;
        }
        skillList.push_back(skill);
        for (const int effectId : skill->SkillEffectId)
            if (const Configs::SkillEffect* effect = SkillEffectManager::Get(effectId))
                skillEffectList.push_back(effect);
    }
}

bool ActorInfo::HasSkillEffectType(SkillEffectType type) const {
    for (const Configs::SkillEffect* effect : skillEffectList)
        for (const int entry : effect->EffectType)
            if (entry == static_cast<int>(type)) return true;
    return false;
}

void ActorInfo::ChangeRobotBehavior(int selfHp, int robotHp) {
    using enum RobotBehaviorType;
    // From behaviour B, the robot always changes to A first. Only the next call can choose C.
    RobotBehaviorType type = C;
    // The robot's own exhaustion comes first: at 0 it changes to B, whatever the player has left.
    // If the robot has 50 and the player 0, A changes to C, but B changes to A and reaches C only
    // with the next call.
    if (robotHp < 1)
        type = B;
    else if (selfHp >= 1 || robotBehaviorType == B)
        type = A;
    // The new type is stored in any case. Only a real change is logged.
    if (std::exchange(robotBehaviorType, type) != type)
        RVGameLog::Log("切换AI配置_{}", "ABC"[static_cast<int>(type)]);
}
