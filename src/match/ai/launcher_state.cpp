#include "match/ai/launcher_state.h"

#include <numeric>

#include "engine/tasks/random.h"
#include "match/actors/actor.h"
#include "match/rally/game_logic.h"

void AIGuideAutoServeState::UpdateFrame() {
    if (gameLogic.badmintonLogic.hasBeenServed || gameLogic.IsWaiting()) {
        shouldReset_ = true;
        return;
    }
    if (std::exchange(shouldReset_, false)) Reset();
    if (Fix64(++curFrame_) < Fix64(actor.actorInfo.launcher.interval)) return;
    curFrame_ = 0;
    Feed();
}

void AIGuideAutoServeState::Reset() {
    const BadmintonBaseConfig& config = gameLogic.gameData.baseConfig;
    actor.SetPosition(config.actorPosInCourt.awayCoachPos);
    gameLogic.gameData.SetServePlayer(false, false);
    gameLogic.badmintonLogic.SetInitPosition(config.actorPosInCourt.awayCoachBadmintonPos);
    actor.PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitServeAniName(), 0);
    actor.ShowBadminton(true);
    gameLogic.badmintonLogic.ShowBadminton(false);
}

AIGuideAutoServeState::Shot AIGuideAutoServeState::ChooseShot() const {
    constexpr int Good = RVBattleConst::PERFECT_QUALITY, Bad = RVBattleConst::BAD_QUALITY;
    const std::vector<int>& weights = actor.actorInfo.launcher.battingWeight;
    if (weights.empty())
        return {ShotType::Drop_Far,
                actor.ballMachine == Configs::BallMachine::BadBall ? Bad : Good};

    // Uses the engine's random numbers, not gameLogic.random: an additional draw from
    // gameLogic.random would change all later events of the match.
    int drawn = engine::Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0));
    std::size_t chosen = 0;
    for (std::size_t i = 0; i < weights.size(); drawn -= weights[i++])
        if (drawn < weights[i]) {
            chosen = i;
            break;
        }
    constexpr ShotType Types[] = {ShotType::Serve, ShotType::Drop_Far, ShotType::Drop_Near,
                                  ShotType::Stand_Smash, ShotType::Fly_Smash};
    // There are ten kinds of shots: each of the five types, played well or badly. If the list of
    // weights is longer, further entries count as the last kind.
    chosen = std::min<std::size_t>(chosen, 9);
    return {Types[chosen / 2], chosen % 2 == 0 ? Good : Bad};
}

HitInfo AIGuideAutoServeState::ConvertCommon(const HitOp& op, int qualityLevel) const {
    const BadmintonBaseConfig& config = gameLogic.gameData.baseConfig;
    RVHitInfoCreator& creator = gameLogic.hitInfoCreator;
    HitInfo info;
    info.hitActorID = actor.id;
    info.strengthRate = info.strengthRateResult = op.velocityRate;
    info.strengthRateShow = op.strengthRateShow;
    info.hitPoint = config.actorPosInCourt.awayCoachBadmintonPos;
    info.shotType = op.shotType;
    info.shotQualityLevel = qualityLevel;

    const HitShotParam& param =
        config.GetHitParam(op.shotType, config.GetHalfCourtRowColumn(info.hitPoint).row);
    const SwipeTimeType swipe = actor.aiStatistics.GetAISwipeTimeType();
    info.heightAngle =
        creator.GetHeightAngle(param, info.strengthRateResult, swipe, info.shotQualityLevel);
    // The number is not needed, but the number of draws must stay the same. Otherwise all later
    // events of the match would change.
    gameLogic.random.NextInRange(0, 1);
    creator.AimAtTarget(info, param, swipe, actor);
    return info;
}

void AIGuideAutoServeState::Feed() {
    const Shot shot = ChooseShot();
    HitInfo info =
        ConvertCommon(gameLogic.hitInfoCreator.GenRandomOp(shot.type, 0), shot.qualityLevel);
    // Lets the shuttle start at the opening of the ball launcher. Until here, the calculation has
    // assumed a hit with a racket.
    info.hitPoint.x = 0;
    if (shot.type == ShotType::Drop_Far) info.hitPoint.y = Fix64(1.9f);
    if (shot.type == ShotType::Drop_Near) info.hitPoint.y = Fix64(0.5f);
    actor.hitMgr.DoHit(info, true);
    gameLogic.OnServed();
    actor.ShowBadminton(false);
    gameLogic.badmintonLogic.ShowBadminton(true);
}
