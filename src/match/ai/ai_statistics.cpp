/*
 * Combines a robot's behaviour data with the counts of the current rally to plan its returns. The
 * counts of received and played shots build up until Reset() clears them, while the miss decision
 * is kept until the player's hit count changes. ShotSelectionHelper picks the shot from the counts
 * that GenShotType() updates. The random numbers come from gameLogic_.random, so an extra or
 * missing draw changes later events of the match.
 */
#include "match/ai/ai_statistics.h"

#include "match/actors/actor.h"
#include "match/ai/swipe_time.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"

void AIStatistics::Reset() {
    // With decidedHit_ back at 0, the player's first hit of the next rally counts as new, and
    // WillMiss() decides again.
    curHitCount_ = decidedHit_ = 0;
    shotShotTypeStatistic_ = {};
    backShotTypeStatistic_ = {};
}

Fix64 AIStatistics::Draw(Fix64 min, Fix64 max) {
    return gameLogic_.random.NextInRange(min, max);
}

bool AIStatistics::IsPlayingToWinState() const {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    if (!behavior) return false;
    // The comparison is strict: with an offset of 3, a score of 8:5 against the robot is not
    // enough, but 9:5 is.
    const RVGameStatistics& statistics = gameLogic_.statisticsMgr;
    return statistics.GetCurScore(!actor_.isHomeCourt) -
               statistics.GetCurScore(actor_.isHomeCourt) >
           behavior->handicapValOffset;
}

bool AIStatistics::StatisticsAndRandomBadShot(ShotType lastShotType) {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    if (!behavior || IsPlayingToWinState()) return false;
    // Counts first, then compares: with an entry of 2, the first two shots of this type are
    // returned well, and a draw decides from the third on. Shots received while the robot plays to
    // win are not counted.
    const int count = ++backShotTypeStatistic_[lastShotType];
    const int index = ShotSelectionHelper::GetShotTypeIndex(lastShotType);
    if (index < 0 || index >= std::ssize(behavior->reciveMistake)) return false;
    return count > behavior->reciveMistake[index] && Draw(0, 100) <= Fix64(behavior->mistakeProp);
}

bool AIStatistics::CheckMissHit() {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    if (!behavior) return false;
    ++curHitCount_;
    // With {10, 4}, the robot doesn't miss returns 1 to 3, may miss returns 4 to 10 by chance, and
    // misses from the 11th on, even when it plays to win.
    const std::vector<int>& count = behavior->reciveCount;
    if (count.size() < 2 || curHitCount_ < count[1]) return false;
    // Robots that play to win don't miss by chance. But if they never missed, a player who makes no
    // mistakes either would have to go on until they are exhausted.
    return curHitCount_ > count[0] ||
           (!IsPlayingToWinState() && Draw(0, 100) <= Fix64(behavior->missProp));
}

bool AIStatistics::WillMiss() {
    const int hit = gameLogic_.statisticsMgr.playerCurHitCount;
    // Stores the new hit number and compares the old one in a single step. Further calls for the
    // same hit therefore neither raise curHitCount_ nor draw again, and the answer can't change
    // while the shuttle is in the air.
    if (std::exchange(decidedHit_, hit) != hit) willMiss_ = CheckMissHit();
    return willMiss_;
}

bool AIStatistics::CanPlayAgain(ShotType type) const {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    return behavior &&
           ShotSelectionHelper::HasAvailableHitCount(type, *behavior, shotShotTypeStatistic_);
}

ShotType AIStatistics::GenShotType() {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    if (!behavior) return Draw(0, 100) > 50 ? ShotType::Drop_Far : ShotType::Drop_Near;
    const ShotType type =
        ShotSelectionHelper::GenerateShotType(*behavior, gameLogic_, shotShotTypeStatistic_);
    // Returns before counting, so asking again in later frames doesn't use up any shot.
    if (type == ShotType::None) return type;
    // Counts the type before RandomHandType() is applied, because HasAvailableHitCount() looks up
    // the types without a hand.
    const int count = ++shotShotTypeStatistic_[type];
    RVGameLog::Log("[机器人击球] 行为id: {} 模式: {}, 选择: {}, 已使用次数: {}", behavior->id,
                   static_cast<int>(behavior->hitType), static_cast<int>(type), count);
    return ShotTypeHelper::RandomHandType(type);
}

ShotType AIStatistics::GenReplacementShotType(ShotType planned) {
    // Chooses while the planned shot is still counted. If that shot had a limit of 1, the priority
    // mode can't choose it again here.
    const ShotType type = GenShotType();
    int& count = shotShotTypeStatistic_[ShotTypeHelper::GetBaseShotType(planned)];
    // If there is no replacement yet, the planned shot stays counted, so that a later retry
    // subtracts it only once. The check for zero matters for actors without behaviour data, whose
    // shots are not counted.
    if (type != ShotType::None && count > 0) --count;
    return type;
}

SwipeTimeType AIStatistics::GetAISwipeTimeType() {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    // A fixed speed from 1 to 3 takes no random draw; other values do.
    if (behavior && behavior->hitSpeed >= 1 && behavior->hitSpeed <= 3)
        return static_cast<SwipeTimeType>(behavior->hitSpeed);
    return DrawSwipeTime(gameLogic_.random);
}

Fix64_3 AIStatistics::GetAITargetPosition(bool isLeft) {
    const RobotBehaviorData* behavior = actor_.actorInfo.RobotBehavior();
    if (!behavior) return {};
    return behavior->targetType == TargetPointType::Fixed
               ? GetFixedTargetPosition(*behavior)
               : GetRangeTargetPosition(*behavior, isLeft);
}

Fix64_3 AIStatistics::GetRangeTargetPosition(const RobotBehaviorData& behavior, bool isLeft) {
    const Offset offset = GetRandomDistance(behavior, isLeft);
    if (const Actor* opponent = gameLogic_.actorMgr.GetActor(!actor_.isHomeCourt)) {
        const Fix64_3& position = opponent->props.position;
        // A shot aimed at an opponent close to the net would not cross the net, so aim behind them.
        const Fix64 z = position.z > Fix64(-2.5) ? Fix64(-4.5) : position.z;
        const Fix64_3 target(position.x + offset.x, position.y, z + offset.z);
        // A target outside the court is dropped, not moved to the edge: a new point anywhere in
        // the opponent's half replaces it.
        if (gameLogic_.gameData.baseConfig.courtData.venueBounds.Contains(target)) return target;
    }
    return GetRandomCenterPosition();
}

AIStatistics::Offset AIStatistics::GetRandomDistance(const RobotBehaviorData& behavior,
                                                     bool isLeft) {
    const std::vector<int>& ratios = behavior.targetRangeRatio;
    const std::vector<float>& distances = behavior.targetRangeDistance;
    if (ratios.empty() || ratios.size() != distances.size()) {
        engine::Log::Error("Match", "机器人配置错误：权重和距离数量不匹配");
        return {};
    }
    Fix64 total;
    for (const int ratio : ratios) total += ratio;
    // Weighted choice: with ratios {70, 30}, a draw of 69 picks the first distance, while 70 is no
    // longer below the first sum and picks the second. The side fixes the sign of x; another draw
    // picks the sign of z.
    const Fix64 draw = Draw(0, total);
    const Fix64 side = isLeft ? -1 : 1;
    Fix64 sum;
    for (std::size_t i = 0; i < ratios.size(); ++i) {
        sum += ratios[i];
        if (draw >= sum) continue;
        const Fix64 distance(distances[i]);
        return {distance * side, Draw(0, 100) > 50 ? distance : -distance};
    }
    // Reached only if the draw is not below the total, for example when all ratios are 0.
    const Fix64 last = Fix64(distances.back()) * side;
    return {last, last};
}

Fix64_3 AIStatistics::GetFixedTargetPosition(const RobotBehaviorData& behavior) {
    const int index = gameLogic_.statisticsMgr.playerCurHitCount - 1;
    if (index >= 0 && index < std::ssize(behavior.targetCoordinates)) {
        const Group2 cell = behavior.targetCoordinates[index];
        // Cell (0, 0) means that no target is set for this hit. It falls back to a range target,
        // as do hits beyond the end of the list.
        if (cell.x != 0 || cell.y != 0) return ConvertGridToWorldPosition(cell);
    }
    return GetRangeTargetPosition(behavior, true);
}

Fix64_3 AIStatistics::ConvertGridToWorldPosition(Group2 cell) const {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const Fix64_3& extents = config.courtData.venueBounds.Extents();
    const Fix64 cells = config.hitAreaParamConfig.segmentationCount;
    // The cells divide the stretch from -extent to 0, and the half added to the index hits the
    // middle of a cell. With an extent of 6 and 6 cells, index 0 gives -5.5 and index 5 gives
    // -0.5. Note that cell.y sets x and cell.x sets z.
    const auto middle = [&](int index, Fix64 extent) {
        return (Fix64(index) + Fix64::Half) * extent / cells - extent;
    };
    return {middle(cell.y, extents.x), middle(cell.x, extents.z)};
}

Fix64_3 AIStatistics::GetRandomCenterPosition() {
    const Fix64_3& extents = gameLogic_.gameData.baseConfig.courtData.venueBounds.Extents();
    const Fix64 x = Draw(-extents.x, extents.x);
    // Stops at 0 to keep the target in the opponent's half, where z is negative.
    const Fix64 z = Draw(-extents.z, 0);
    return {x, z};
}
