/*
 * Robot shots are planned as a HitOp by GetServeHitInfo(), GenAIHitBack() or
 * GenReplacementHitBack(), while player shots arrive as a finished HitOp; ConvertCommon() turns
 * both into a HitInfo. It settles quality and hit point first, because the row of hit parameters
 * depends on them, and then derives the height angle. After that the paths split: AimAtTarget()
 * solves speed and direction for robots, whereas players get CalcBaseSpeed(), the swipe's own
 * direction and, on request, a random deviation. KeepInside() is a separate correction that works
 * on the finished HitInfo. All draws come from the random generator of the shared game logic.
 */
#include "match/flight/hit_info_creator.h"

#include "match/actors/actor.h"
#include "match/fix/angle_utils.h"
#include "match/flight/flight_prediction.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"

// Draws a point on the line from 0 to the sum of the weights and returns the entry whose section
// contains it. With weights 2, 3 and 5 and a draw of 4, the running sum goes 2, 5 and stops at the
// second entry. An empty list returns before the draw and so uses up no random number.
ShotType RVShotRandom::GetRandomShot(std::span<const ShotWeight> weights) {
    if (weights.empty()) {
        engine::Log::Warning("Match", "没有设置击球方式和权重！");
        return ShotType::Miss;
    }
    Fix64 total;
    for (const ShotWeight& entry : weights) total += entry.weight;
    const Fix64 drawn = gameLogic_.random.NextInRange(0, total);
    Fix64 sum;
    for (const ShotWeight& entry : weights) {
        sum += entry.weight;
        if (sum >= drawn) return entry.shotType;
    }
    return ShotType::Miss;
}

HitInfo RVHitInfoCreator::ConvertCommon(const HitOp& op, Actor& actor, const Fix64_3& badmintonPos,
                                        bool isAI, bool isRandom, int forceLevel) {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    HitInfo info;
    info.hitActorID = actor.id;
    info.strengthRate = info.strengthRateResult = op.velocityRate;
    info.strengthRateShow = op.strengthRateShow;
    info.shotType = op.shotType;
    info.swipeTimeType = op.swipeTimeType;

    // Only shots in a rally are rated. A serve keeps the quality values that HitInfo starts with,
    // and it starts at the shuttle instead of at the racket.
    if (gameLogic_.badmintonLogic.hasBeenServed) {
        info.freshQuality = GetQualityLevel(actor, forceLevel, isAI);
        if (op.shotType == ShotType::Stand_Smash)
            info.freshQuality = std::min(info.freshQuality, 1);
        if (op.shotType == ShotType::Fly_Smash) info.freshQuality = RVBattleConst::PERFECT_QUALITY;
        // Exhaustion lowers only shotQualityLevel. freshQuality keeps the level that the hit would
        // otherwise have had, because RandomHitTargetVelocity() averages the deviation rates of
        // both.
        info.shotQualityLevel = actor.IsExhausted() && op.shotType != ShotType::Fly_Smash
                                    ? RVBattleConst::BAD_QUALITY
                                    : info.freshQuality;
        // The flight starts at the actor's racket, which may be some distance away from the
        // shuttle.
        info.hitPoint = actor.props.position - config.GetHitOffset(op.shotType, actor.isHomeCourt);
        // The row is looked up with the hit point before this correction is added to it.
        info.hitPoint += config.TryGetShotToPosition(
            op.shotType, config.GetHalfCourtRowColumn(info.hitPoint).row, op.swipeTimeType);
    } else {
        info.shotType = ShotType::Serve;
        info.hitPoint = badmintonPos;
    }

    // Uses info.shotType and not op.shotType, since a serve has replaced the planned type above.
    // The hit point must be final here because it selects the row.
    const HitShotParam& param = config.GetHitParam(ShotTypeHelper::GetBaseShotType(info.shotType),
                                                   config.GetHalfCourtRowColumn(info.hitPoint).row);
    info.heightAngle =
        GetHeightAngle(param, info.strengthRateResult, info.swipeTimeType, info.shotQualityLevel);
    // Robots leave here, so isRandom has no effect on them. Their direction is calculated between
    // real court positions and therefore needs no mirroring for the away side.
    if (isAI) {
        AimAtTarget(info, param, info.swipeTimeType, actor);
        return info;
    }

    info.speed = CalcBaseSpeed(param, info.swipeTimeType, info.shotQualityLevel,
                               info.strengthRateResult, actor);
    // The shot follows a swipe only half way: the angle between the swipe and the straight
    // direction is halved.
    Fix64 straight = 90;
    if (info.shotType == ShotType::Serve) straight = info.hitPoint.x > 0 ? 110 : 70;
    // With straight at 90, a swipe at 120 gives 105 and one at 60 gives 75. For a serve from x >
    // 0, straight is 110 and a swipe at 90 gives 100.
    info.launchDirection = op.angle > straight ? (op.angle - straight) * Fix64::Half + straight
                                               : straight - (straight - op.angle) * Fix64::Half;
    if (isRandom) {
        RandomHitTargetVelocity(info, actor);
        // Player directions are given as if everybody played towards +z, so the away side's
        // velocity is mirrored after the deviation has been applied.
        if (!actor.isHomeCourt) info.velocity.z = -info.velocity.z;
    }
    return info;
}

// Works by trial: each round predicts the landing point and corrects one fault. Length is checked
// before width, so the direction changes only once the length fits. The comparisons assume a shot
// towards +z, as the home side plays it.
void RVHitInfoCreator::KeepInside(HitInfo& info) const {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    Fix64Bounds area = config.courtData.venueBounds;
    if (info.shotType == ShotType::Serve) {
        const bool isLeft = gameLogic_.statisticsMgr.IsServeLeft(true);
        // A direction below 90 counts as left. A serve at 80 while the right side is due returns
        // here, before its velocity is touched.
        if ((info.launchDirection < 90) != isLeft) return;
        area = config.GetServeEffectBounds(true, isLeft);
    }
    // The shot has to land behind the net even if the permitted area begins in front of it.
    const Fix64 nearest = std::max(area.Min().z, config.courtData.netCenterZ);
    constexpr int MaxCorrections = 100;
    for (int i = 0; i < MaxCorrections; ++i) {
        // Speed and angles may have changed in the previous round, so the velocity must be
        // generated again before the landing is predicted.
        info.GenBaseVelocity();
        const Fix64_3 landing = PredictLanding(config, info);
        if (landing.z <= nearest) {
            if (info.heightAngle < 45) info.heightAngle += 1;  // steeper shots would land nearer
            info.speed *= Fix64(1.02);
        } else if (landing.z > area.Max().z) {
            info.speed *= Fix64(0.98);
        } else if (landing.x < area.Min().x) {
            // Smaller angles turn the shot towards +x: 89 points slightly further that way than
            // 90.
            info.launchDirection -= 1;
        } else if (landing.x > area.Max().x) {
            info.launchDirection += 1;
        } else {
            return;
        }
    }
}

// Needs info.heightAngle, hitPoint, shotQualityLevel and strengthRateResult to be set already. The
// height angle stays as it is; only a speed and a direction that suit it are looked for.
void RVHitInfoCreator::AimAtTarget(HitInfo& info, const HitShotParam& param, SwipeTimeType time,
                                   Actor& actor) {
    const bool isLeft = gameLogic_.random.NextInRange(0, 1) < Fix64::Half;
    const Fix64_3 target = actor.aiStatistics.GetAITargetPosition(isLeft);
    const Fix64 distance = Fix64_3::Distance(target.ProjectXZ(), actor.props.position.ProjectXZ());
    const auto solved = gameLogic_.gameData.baseConfig.heightSpeedTableManager.TryGetSpeed(
        info.heightAngle, info.hitPoint.y, distance, true);
    if (solved) RVGameLog::Log("拥有预计算速度: {:.2f}", static_cast<float>(*solved));
    // A speed from the table is used unchanged, so the actor's speed attributes count only in the
    // fallback.
    info.speed =
        solved ? *solved
               : CalcBaseSpeed(param, time, info.shotQualityLevel, info.strengthRateResult, actor);
    info.launchDirection = GetDirectorAngle(info.hitPoint, target);
    info.GenBaseVelocity();
}

// A deliberate bad shot of a robot takes precedence over forceLevel, and forceLevel over the
// measured distance. Level 0 is a valid forced level; only negative values mean that none is
// forced.
int RVHitInfoCreator::GetQualityLevel(Actor& actor, int forceLevel, bool isAI) const {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    // This call must come first and must not be skipped, because it also counts the shots that the
    // robot has received.
    if (isAI && actor.aiStatistics.StatisticsAndRandomBadShot(shuttle.lastHitInfo.shotType))
        return RVBattleConst::BAD_QUALITY;
    if (forceLevel >= 0) return forceLevel;
    return gameLogic_.gameData.baseConfig.GetShotQualityLevel(shuttle.curPosition,
                                                              actor.props.position);
}

// Only the bad level has rows of its own; the other levels share the normal ones. In a row,
// elements 0 and 1 are the height angles at strength 0 and 1, and elements 2 and 3 are the speeds.
static const HitShotParam::Row& RowOf(const HitShotParam& param, SwipeTimeType time, int quality) {
    return quality == RVBattleConst::BAD_QUALITY ? param.GetBadParamsBySwipeTime(time)
                                                 : param.GetNormalParamsBySwipeTime(time);
}

Fix64 RVHitInfoCreator::GetHeightAngle(const HitShotParam& param, Fix64 strengthRateResult,
                                       SwipeTimeType swipeTimeType, int qualityLevel) const {
    const HitShotParam::Row& row = RowOf(param, swipeTimeType, qualityLevel);
    // With angles 60 and 40 in the row, a strength of 0.25 gives 55.
    return Fix64::Lerp(row[0], row[1], strengthRateResult);
}

Fix64 RVHitInfoCreator::CalcBaseSpeed(const HitShotParam& param, SwipeTimeType swipeTimeType,
                                      int qualityLevel, Fix64 strengthRateResult,
                                      const Actor& actor) const {
    const HitShotParam::Row& row = RowOf(param, swipeTimeType, qualityLevel);
    const Fix64 base = Fix64::Lerp(row[2], row[3], strengthRateResult);
    const Fix64 extra = actor.props.GetAttrValue(Configs::Attribute::AttributeSpeed);
    const Fix64 ratio = actor.props.GetAttrValue(Configs::Attribute::AttributeSpeedRatio);
    // The flat bonus is added before the percentage, so the percentage raises it too. With base
    // 30, extra 2 and ratio 10 the speed is 1.1 * 32 = 35.2.
    const Fix64 speed = (1 + ratio / 100) * (extra + base);
    RVGameLog::Log("[球速]初始球速:{:.2f} 属性球速:{} 属性球速比例:{} 最终球速:{:.2f}",
                   static_cast<float>(base), static_cast<float>(extra), static_cast<float>(ratio),
                   static_cast<float>(speed));
    return speed;
}

// Tilts the base velocity by theta, in a direction around it given by phi. Speed and both angles
// of the hit must be set before. The factors multiply, so a factor of 0 removes the deviation
// altogether. Both quality levels must be valid indexes, or at() throws.
void RVHitInfoCreator::RandomHitTargetVelocity(HitInfo& hitInfo, const Actor& actor) {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const Fix64 tired = actor.IsTired() ? config.actorBaseConfig.tiredParam.z : 1;
    // A bad hit of an exhausted actor deviates less if it would have been a better one otherwise.
    const std::vector<Fix64>& rates = config.hitBaseParamConfig.shotLevel2OffsetAngleRate;
    const Fix64 qualityRate =
        (rates.at(hitInfo.shotQualityLevel) + rates.at(hitInfo.freshQuality)) * Fix64::Half;
    const Fix64 badTiming = actor.swipeTiming.willHitBadly ? SwipeTiming::MistakeDeviation : 1;
    const Fix64 maxTheta = config.GetHitCorrectionParam(hitInfo.shotType).x * qualityRate * tired *
                           actor.props.GetTeachniqueRate(hitInfo.shotType) * badTiming;
    const Fix64 theta = gameLogic_.random.NextInRange(0, maxTheta);
    // Drawn even if theta is 0, so that the number of draws does not depend on the result.
    const Fix64 phi = gameLogic_.random.NextInRange(0, 360);
    // Stored as a share of the largest possible deviation, from 0 to 1, and not in degrees. The
    // check avoids a division by zero.
    hitInfo.deflectionAngle = maxTheta == 0 ? Fix64() : theta / maxTheta;
    hitInfo.velocity = AngleUtils::TransformVelocity(hitInfo.GetBaseVelocity(), theta, phi);
}

HitOp RVHitInfoCreator::GetServeHitInfo(const Actor& actor) {
    const bool isShort = GenRandomServeType() == ServeType::Drop;
    const Fix64_3 target = gameLogic_.gameData.baseConfig.GetServeTarget(
        actor.isHomeCourt, gameLogic_.statisticsMgr.IsServeLeft(actor.isHomeCourt));
    const Fix64 angle = GetDirectorAngle(actor.props.position, target);
    // The away side serves towards -z, where angles are negative. Changing the sign turns -80 into
    // 80, the mirrored form that swipes use.
    return GenRandomOp(isShort ? ShotType::Drop_Near : ShotType::Drop_Far,
                       actor.isHomeCourt ? angle : -angle);
}

// With x = 1 and z = 3 the draw lies between 0 and 4, and values up to 1 give a short serve, which
// is about one in four.
ServeType RVHitInfoCreator::GenRandomServeType() {
    const Fix64_3& weight = gameLogic_.gameData.baseConfig.aiHitConfig.AIServeTypeWeight;
    return gameLogic_.random.NextInRange(0, weight.x + weight.z) <= weight.x ? ServeType::Drop
                                                                             : ServeType::Normal;
}

HitOp RVHitInfoCreator::GenAIHitBack(Actor& actor) {
    HitOp op;
    if (const ShotType shotType = actor.aiStatistics.GenShotType(); shotType != ShotType::None) {
        // The angle can be 0 because AimAtTarget() calculates the direction of a robot's shot
        // later.
        op = GenRandomOp(shotType, 0);
        op.swipeTimeType = actor.aiStatistics.GetAISwipeTimeType();
    }
    // A robot that will miss runs too late, so it decides this before it can play any shot.
    if (actor.aiStatistics.WillMiss()) op.shotType = ShotType::Miss;
    return op;
}

// Draws new strength values for the new shot type but keeps the planned swipe time. If there is no
// replacement, the plan is returned unchanged and GenRandomOp() draws nothing.
HitOp RVHitInfoCreator::GenReplacementHitBack(Actor& actor, const HitOp& planned) {
    const ShotType shotType = actor.aiStatistics.GenReplacementShotType(planned.shotType);
    if (shotType == ShotType::None) return planned;
    HitOp op = GenRandomOp(shotType, 0);
    op.swipeTimeType = planned.swipeTimeType;
    return op;
}

// Makes three draws, one per statement, in this order: strengthRateShow, velocityRate,
// velocityValue. Moving the statements would give each value a different random number.
HitOp RVHitInfoCreator::GenRandomOp(ShotType shotType, Fix64 angle) {
    const AIHitConfig& config = gameLogic_.gameData.baseConfig.aiHitConfig;
    const bool isFar = shotType == ShotType::Drop_Far, isNear = shotType == ShotType::Drop_Near;
    const auto draw = [this](const Fix64_3& range) {
        return gameLogic_.random.NextInRange(range.x, range.z);
    };
    constexpr Fix64 Third(0.33f);
    HitOp op;
    op.shotType = shotType;
    op.angle = angle;
    op.swipeTimeType = SwipeTimeType::Middle;
    op.strengthRateShow = draw({isFar ? Third : 0, isNear ? Third : 1});
    op.velocityRate =
        draw(isFar ? config.normalAIVelocityRateRange : config.otherAIVelocityRateRange);
    op.velocityValue = draw(config.velocityAIValueRange);
    return op;
}

// Ignores the height. The result lies between -180 and 180: an offset of equal x and z gives about
// 45, and one straight along -z gives -90.
Fix64 RVHitInfoCreator::GetDirectorAngle(const Fix64_3& startPosition, const Fix64_3& endPosition) {
    const Fix64_3 offset = endPosition - startPosition;
    return Fix64::Atan2(offset.z, offset.x) * Fix64::Rad2Deg;
}

// The directions to the two target positions of that half, one for each side, are the limits of
// the draw.
Fix64 RVHitInfoCreator::GetRandomDirection(const Fix64_3& badmintonPosition, const Actor& actor,
                                           bool isServe) {
    const auto direction = [&](bool isFaceLeft) {
        return GetDirectorAngle(badmintonPosition.ProjectXZ(),
                                gameLogic_.gameData.baseConfig.GetTargetPosition(
                                    actor.isHomeCourt, isFaceLeft, isServe));
    };
    const Fix64 from = direction(false), to = direction(true);
    return gameLogic_.random.NextInRange(from, to);
}

Fix64 RVHitInfoCreator::AmendVelocity(Fix64 velocity, const Fix64_3& position) const {
    constexpr Fix64 BaseRate(0.8f), ExtraRate(0.4f);
    const CourtData& court = gameLogic_.gameData.baseConfig.courtData;
    const Fix64 fromNet = Fix64::Abs(position.z - court.netCenterZ) / court.venueBounds.Size().z;
    // fromNet is a share of the whole court length, so it reaches about 0.5 at a baseline if the
    // net stands in the middle. The factor then runs from 0.8 at the net through 1.0 halfway to
    // 1.2 at the baseline.
    return velocity * (BaseRate + ExtraRate * fromNet * 2);
}
