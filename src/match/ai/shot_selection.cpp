/*
 * Picks a robot's next shot from its behaviour data, the shots already played and the position of
 * the shuttle. Both modes pass over shots that are used up or can't be played at the moment, but
 * they differ when nothing is left: the probability mode falls back to Drop_Far, the priority mode
 * returns None. The counts are only read here, so the caller has to update them after a choice.
 */
#include "match/ai/shot_selection.h"

#include <limits>
#include <ranges>

#include "match/actors/actor.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"

namespace {

// A list may be shorter than the number of types. The -1 for a missing entry then rules the shot
// out: no count of played shots is below -1, and a ratio of -1 is not above 0.
int EntryOf(const std::vector<int>& list, ShotType type) {
    const int index = ShotTypeHelper::GetShotTypeIndex(type);
    return index >= 0 && index < std::ssize(list) ? list[index] : -1;
}

}  // namespace

int RobotBehaviorHelper::GetHitCount(const RobotBehaviorData& record, ShotType type) {
    return EntryOf(record.hitCount, type);
}

int RobotBehaviorHelper::GetHitRatio(const RobotBehaviorData& record, ShotType type) {
    return EntryOf(record.hitRatio, type);
}

int RobotBehaviorHelper::GetHitLevel(const RobotBehaviorData& record, ShotType type) {
    return EntryOf(record.hitLevel, type);
}

bool RobotBehaviorHelper::ReturnsSmashesBetter(const RobotBehaviorData& record) {
    const auto goodReturns = [&record](ShotType type) {
        // The entry is the number of shots that are returned well before mistakes can happen.
        // Without one, AIStatistics makes no mistakes on this shot, hence the highest possible
        // number.
        const int entry = EntryOf(record.reciveMistake, type);
        return entry < 0 ? std::numeric_limits<int>::max() : entry;  // without an entry: all
    };
    // With 2 for Drop_Far and 5 for Stand_Smash, the result is true. Equal numbers, or two missing
    // entries, give false.
    return goodReturns(ShotType::Drop_Far) < goodReturns(ShotType::Stand_Smash);
}

bool RobotBehaviorHelper::IsHitConfigValid(const RobotBehaviorData& record) {
    return record.hitCount.size() == 5 && record.hitRatio.size() == 5 &&
           record.hitLevel.size() == 5;
}

boost::container::static_vector<ShotType, 4> RobotBehaviorHelper::GetShotTypesByPriority(
    const RobotBehaviorData& record) {
    boost::container::static_vector<ShotType, 4> ranked;
    for (const ShotType type :
         {ShotType::Drop_Far, ShotType::Drop_Near, ShotType::Fly_Smash, ShotType::Stand_Smash}) {
        // Leaves out a shot without a priority instead of ranking it at -1.
        if (ShotTypeHelper::GetShotTypeIndex(type) >= std::ssize(record.hitLevel)) continue;
        // An insertion sort keeps the order of shots with equal priority, so the result is the same
        // on every machine.
        auto position = ranked.end();
        // With levels of 2 for Drop_Far and Fly_Smash and 1 for Drop_Near and Stand_Smash, the
        // result is Drop_Near, Stand_Smash, Drop_Far, Fly_Smash. Using >= here would reverse the
        // order of equal shots.
        while (position != ranked.begin() &&
               GetHitLevel(record, *std::prev(position)) > GetHitLevel(record, type))
            --position;
        ranked.insert(position, type);
    }
    return ranked;
}

ShotType ShotSelectionHelper::GenerateShotType(const RobotBehaviorData& record,
                                               RVGameLogic& gameLogic,
                                               const ShotTypeStatistic& played) {
    return record.hitType == HitType::Probability
               ? GenerateProbabilityShot(record, gameLogic, played)
               : GeneratePriorityShot(record, gameLogic, played);
}

bool ShotSelectionHelper::HasAvailableHitCount(ShotType type, const RobotBehaviorData& record,
                                               const ShotTypeStatistic& played) {
    // With a limit of 2, the shot is available after 0 or 1 uses. A limit of 0 disables it.
    return played[type] < RobotBehaviorHelper::GetHitCount(record, type);
}

ShotType ShotSelectionHelper::GenerateProbabilityShot(const RobotBehaviorData& record,
                                                      RVGameLogic& gameLogic,
                                                      const ShotTypeStatistic& played) {
    std::array<ShotWeight, 4> weights;
    bool any = false;
    for (std::size_t i = 0; i < weights.size(); ++i) {
        constexpr std::array Shots = {ShotType::Drop_Far, ShotType::Drop_Near,
                                      ShotType::Stand_Smash, ShotType::Fly_Smash};
        const int ratio = RobotBehaviorHelper::GetHitRatio(record, Shots[i]);
        weights[i].shotType = Shots[i];
        const Fix64 minHeight = gameLogic.gameData.baseConfig.GetMinHeight(Shots[i]);
        // Shots that fail a check stay in the array but get no weight from the robot's data.
        if (ratio > 0 && HasAvailableHitCount(Shots[i], record, played) &&
            gameLogic.badmintonLogic.CanReach(minHeight)) {
            weights[i].weight = ratio;
            any = true;
        }
    }
    // Skips the random choice if no shot got a weight. The fallback ignores the limit and the
    // height, so this mode gives the robot a shot even when all are used up.
    return any ? gameLogic.hitInfoCreator.ShotRandom().GetRandomShot(weights) : ShotType::Drop_Far;
}

ShotType ShotSelectionHelper::GeneratePriorityShot(const RobotBehaviorData& record,
                                                   RVGameLogic& gameLogic,
                                                   const ShotTypeStatistic& played) {
    const Actor* robot = gameLogic.actorMgr.GetAwayFieldActor();
    if (!robot) return ShotType::None;
    RVGameLog::Log("[机器人击球] 配置：{}", record.id);
    const auto ranked = RobotBehaviorHelper::GetShotTypesByPriority(record);
    // The list starts with the lowest priority, so it is walked backwards. Of shots with equal
    // priority, the one inserted last is therefore tried first.
    for (const ShotType type : ranked | std::views::reverse) {
        if (!HasAvailableHitCount(type, record, played)) continue;
        RVGameLog::Log("[机器人击球] 检查击球次数: {} 可用", static_cast<int>(type));
        // Depends on where the shuttle is now, so the result can differ from frame to frame. A
        // shot of lower priority wins if it can be played now and the better ones can't.
        if (!robot->hitMgr.IsHitTimingAvaildByType(gameLogic.badmintonLogic.curPosition, type))
            continue;
        RVGameLog::Log("[机器人击球] 检查击球环境: {} 满足", static_cast<int>(type));
        return type;
    }
    RVGameLog::Log("[机器人击球] 所有击球方式都不可用,返回高远球");
    return ShotType::None;
}
