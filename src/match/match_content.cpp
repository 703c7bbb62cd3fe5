/*
 * Turns rows of the config tables into the data that actors are initialised with. LoadContent()
 * has to succeed first, because the other functions look up their rows in the loaded tables.
 * MakeRobot() gathers one robot's row, its translated name and its behaviours into a RobotData.
 * MakePlayer(), and MakeOpponent() outside of training, pass this to ActorInfo::InitRobot().
 */
#include "match/match_content.h"

#include "config/config_mgr.h"
#include "config/tables/robot_behavior.h"
#include "config/tables/robot_numeric_conf.h"
#include "core/texts/language_client_manager.h"
#include "match/battle_manager.h"
#include "match/tuning/match_tuning.h"

namespace {

RobotBehaviorData BehaviorOf(const Configs::RobotBehavior& row) {
    RobotBehaviorData data;
    data.id = row.Id;
    data.reciveMistake = row.ReciveMistake;
    data.mistakeProp = row.MistakeProp;
    data.reciveCount = row.ReciveCount;
    data.missProp = row.MissProp;
    data.hitCount = row.HitCount;
    data.hitRatio = row.HitRatio;
    data.hitLevel = row.HitLevel;
    data.targetRangeDistance = row.TargetRangeDistance;
    data.targetRangeRatio = row.TargetRangeRatio;
    data.bullettimeRate = row.BullettimeRate;
    data.totalFrameTimes = static_cast<float>(row.TotalFrameTimes);
    data.bullettimeHeightlimits = row.BullettimeHeightlimits;
    data.handicapValOffset = row.HandicapValOffset;
    data.hitType = static_cast<HitType>(row.HitType);
    data.targetType = static_cast<TargetPointType>(row.TargetType);
    // Only cells with exactly two numbers become a point, and the others leave no gap. If just
    // cells 1 and 3 are filled, their points get the indexes 0 and 1.
    for (const auto* cell : {&row.TargetCoordinates1, &row.TargetCoordinates2,
                             &row.TargetCoordinates3, &row.TargetCoordinates4})
        if (cell->size() == 2) data.targetCoordinates.push_back({(*cell)[0], (*cell)[1]});
    data.hitSpeed = row.HitSpeed;
    return data;
}

}  // namespace

std::string LoadContent() {
    // Creates the BattleManager before the call of Init(), because the BattleManager listens for
    // this call and then loads the match settings.
    const BattleManager& manager = BattleManager::GetInstance();
    ConfigMgr& config = ConfigMgr::GetInstance();
    config.Init();
    if (!config.error.empty()) return config.error;
    // The settings can only be checked now, because the BattleManager loads them during Init().
    const std::vector<std::string> errors = manager.tuning->Check();
    return errors.empty() ? "" : errors.front();
}

RobotData MakeRobot(int robotId) {
    RobotData data;
    // An unknown ID is not reported: the caller gets a default RobotData.
    const Configs::RobotNumericConf* row = RobotNumericConfManager::Get(robotId);
    if (!row) return data;
    data.id = robotId;
    data.sex = static_cast<int>(row->Sex);
    data.avatarId = row->AvatarId;
    data.nickname = LanguageClientManager::GetInstance().GetText(row->NicknameId);
    data.titleId = row->TitleId;
    data.skillId = row->SkillId;
    // Both iterators below must come from the same map, so the result of Attributes() is kept in a
    // variable.
    const std::unordered_map<int, float> attributes = row->Attributes();
    data.attribute = {attributes.begin(), attributes.end()};
    // Behaviours keep the order of the row. IDs without a row are skipped.
    for (const int id : row->RobotBehaviorId)
        if (const Configs::RobotBehavior* behavior = RobotBehaviorManager::Get(id))
            data.behaviors.push_back(BehaviorOf(*behavior));
    return data;
}

// A robotId of 0 means that the plan names no robot, as in duels, whose planner doesn't set one.
// Training ignores robotId and passes the ID of the drill instead.
ActorInfo MakeOpponent(const MatchPlan& plan) {
    constexpr int AnyRobot = 1001;
    ActorInfo opponent;
    if (plan.training)
        opponent.InitMachineRobot(plan.id);
    else
        opponent.InitRobot(MakeRobot(plan.robotId ? plan.robotId : AnyRobot));
    return opponent;
}

// The changes follow InitRobot(), so that it can't overwrite them. The player gets the same ID
// whichever robot was chosen.
ActorInfo MakePlayer(int robotId) {
    ActorInfo player;
    player.InitRobot(MakeRobot(robotId));
    player.prefabPath.clear();  // only opponents have a model of their own
    player.robotBehaviors.clear();
    player.id = 100;
    return player;
}
