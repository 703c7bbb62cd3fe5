#include "match/rally/swipe_timing.h"

#include "core/events/match_events.h"
#include "match/actors/actor.h"
#include "match/match_guide.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"

namespace {

// The action after a failed smash: the actor can neither run nor hit for a moment.
class Stumble : public ActionBase {
  public:
    using ActionBase::ActionBase;

    void UpdateFrame() override {
        ActionBase::UpdateFrame();
        if (updateTime >= SwipeTiming::StumbleTime) Finish();
    }
};

}  // namespace

void SwipeTiming::Reset() {
    hasRingBeenLit_ = isSmashInTime_ = willHitBadly = hasWaitedForRing_ = false;
    canBeTooEarly_ = true;
    ringEndFrame_ = 0;
}

bool SwipeTiming::UpdatePlannedShot() {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const bool isTaught = MatchGuide::Current().IsTimingTaught();
    HitOp& planned = actor_.hitMgr.waitToHit;
    const bool isSmash = ShotTypeHelper::IsSmash(planned.shotType) && gameLogic_.IsPlaying();
    const bool isTooLow = !shuttle.CanReach(config.GetMinHeight(ShotType::Stand_Smash));
    UpdateRingState(isSmash);
    UpdateClearRing();
    // A late smash becomes a clear, except in drills and lessons where only smashes count.
    const bool hasMissed = isSmashInTime_ ? isTooLow && !IsClearWanted() : isTaught || isTooLow;
    if (isTaught && !isSmash) CheckEarlySwipe();

    if (WillHitBetterSoon()) return false;
    if (actor_.hitMgr.IsHitable(shuttle.curPosition, planned.shotType)) {
        // After a swipe at the wrong time, the next hit is bad. Smashes are an exception, because
        // ConvertCommon() raises their quality. A smash in time is good even if the shuttle passes
        // far from the player, as serves do. Otherwise it would often fly into the net.
        int quality = -1;  // depends on the distance to the shuttle
        if (willHitBadly)
            quality = RVBattleConst::BAD_QUALITY;
        else if (isSmash && isSmashInTime_)
            quality = RVBattleConst::PERFECT_QUALITY;
        actor_.hitMgr.TryHitWait(quality);
    } else if (isSmash && hasMissed) {
        FailSmash(isTaught, !isTooLow && WillRingBeLit());
    } else if (isSmash && isTooLow) {
        planned.shotType = ShotType::Drop_Far;
        // The smash was swiped in time, so the clear that replaces it does not count as too early.
        canBeTooEarly_ = false;
    } else {
        return false;
    }
    return true;
}

bool SwipeTiming::WillHitBetterSoon() const {
    constexpr int MostFrames = 6;  // players would notice a longer pause
    const RVHitMgr& hitMgr = actor_.hitMgr;
    const ShotType planned = hitMgr.waitToHit.shotType;
    RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    if (hitMgr.waitToHit.IsEmpty() || ShotTypeHelper::IsSmash(planned) || !hasWaitedForRing_ ||
        willHitBadly || actor_.IsExhausted() || hitMgr.IsHitPerfectTiming(shuttle.curPosition))
        return false;
    FlightPath& path = shuttle.PathFromNow();
    for (int i = 1; i <= MostFrames; ++i) {
        const PredictedFlight& flight = path.After(i);
        if (flight.hasLanded || !hitMgr.IsHitTimingAvaild(flight.position) ||
            !hitMgr.IsHitTimingAvaildByType(flight.position, planned))
            return false;
        if (hitMgr.IsHitPerfectTiming(flight.position)) return true;
    }
    return false;
}

SwipeMark SwipeTiming::Mark() const {
    if (!IsShuttleComing()) return SwipeMark::None;
    if (gameLogic_.IsWanted(ShotType::Stand_Smash) && IsSmashRingLit()) return SwipeMark::Down;
    return IsTimeForClear() ? SwipeMark::Up : SwipeMark::None;
}

bool SwipeTiming::IsShuttleComing() const {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    const PredictionPoints& points = shuttle.predictionPoints;
    const Fix64 net = gameLogic_.gameData.baseConfig.courtData.netCenterZ;
    const auto isTowardsActor = [this](Fix64 z) { return (z < 0) == actor_.isHomeCourt; };
    return gameLogic_.IsPlaying() && actor_.IsOpponentHitting() && !points.IsEmpty() &&
           isTowardsActor(points.fallPoint.z - net) &&
           isTowardsActor(shuttle.curVelocity.z) &&  // false if the net has stopped the shot
           !shuttle.isNetInTheWay;
}

bool SwipeTiming::IsTimeForClear() const {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const int framesLeft = shuttle.predictionPoints.dropFarFrame - gameLogic_.gameFrame;
    // Players who see the smash ring already wait for the next arrow, and some swipe at once. So it
    // must not appear before such a swipe counts. The guides of the first levels pause the match
    // when bullet time begins, and wait for a swipe.
    const bool isRingShown = gameLogic_.IsWanted(ShotType::Stand_Smash) && IsSmashRingLit();
    const int reaction = isRingShown ? 0 : ShortestReaction;
    const bool isTime = framesLeft <= EarliestClear() + reaction ||
                        (!MatchGuide::Current().IsTimingTaught() && shuttle.IsInBulletTime());
    return isTime && IsClearWanted() && IsShuttleComing() && actor_.hitMgr.waitToHit.IsEmpty() &&
           !actor_.IsInAction() && shuttle.CanReach(config.GetMinHeight(ShotType::Drop_Far));
}

Fix64 SwipeTiming::RingSeconds() const {
    if (!actor_.IsExhausted()) return LongestRingSeconds;
    constexpr Fix64 SecondsToSwipe{0.4f};
    const int frames =
        gameLogic_.badmintonLogic.predictionPoints.dropFarFrame - gameLogic_.gameFrame;
    const Fix64 landing = frames * GameConfig::GetInstance().gameLogicInterval;
    return Fix64::Clamp(landing - SecondsToSwipe, Fix64::Zero, LongestRingSeconds);
}

bool SwipeTiming::IsSmashRingLit() const {
    const HitBaseParamConfig& config = gameLogic_.gameData.baseConfig.hitBaseParamConfig;
    const RVHitMgr& hitMgr = actor_.hitMgr;
    if (willHitBadly || actor_.IsInAction() || IsLowServe() ||
        !hitMgr.IsDistanceAvaild(gameLogic_.badmintonLogic.curPosition,
                                 config.smashTipsDisplayDistance))
        return false;
    const HitOp smash{.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle};
    return hitMgr.GetHitFrame(smash, LongestRing + 1) != 0;
}

bool SwipeTiming::HasMissedSmash() const {
    if (!HasRingBeenLit() || !gameLogic_.IsWanted(ShotType::Stand_Smash) ||
        gameLogic_.areClearsAdvised)
        return false;
    const ActorInfo& opponent = gameLogic_.actorMgr.GetActor(!actor_.isHomeCourt)->actorInfo;
    return !IsClearWanted() || opponent.robotBehaviors.empty() ||
           !RobotBehaviorHelper::ReturnsSmashesBetter(opponent.robotBehaviors.front());
}

bool SwipeTiming::IsClearWanted() const {
    return gameLogic_.IsWanted(ShotType::Drop_Far) || gameLogic_.IsWanted(ShotType::Drop_Near);
}

int SwipeTiming::EarliestClear() const {
    return actor_.IsExhausted() ? EarliestWhenExhausted : EarliestBeforeLanding;
}

Fix64 SwipeTiming::SmashAngle() const {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    const Fix64_3& smashPoint = shuttle.predictionPoints.smashPoint;
    if (const auto target = gameLogic_.WantedLanding()) {
        // A shot follows a swipe only half way: see RVHitInfoCreator. If the target is far aside,
        // the arrow must still point down, because a swipe to the side or upwards is no smash.
        constexpr Fix64 MaxLean = 65;
        const Fix64_3 racket = smashPoint - gameLogic_.gameData.baseConfig.GetHitOffset(
                                                ShotType::Stand_Smash, actor_.isHomeCourt);
        const Fix64 aside = RVHitInfoCreator::GetDirectorAngle(racket, *target) - 90;
        return 90 + std::clamp(2 * aside, -MaxLean, MaxLean);
    }
    // The guide of the level that teaches smashes shows the direction itself.
    if (shuttle.lastHitInfo.shotType != ShotType::Serve || MatchGuide::Current().IsInGuide_5())
        return 90;
    constexpr int DegreesPerMetre = 12;
    return 90 + smashPoint.x * DegreesPerMetre;
}

void SwipeTiming::UpdateRingState(bool isSmash) {
    hasRingBeenLit_ = hasRingBeenLit_ || IsSmashRingLit();
    isSmashInTime_ = isSmash && (isSmashInTime_ || (hasRingBeenLit_ && !willHitBadly));
}

void SwipeTiming::UpdateClearRing() {
    if (!actor_.hitMgr.waitToHit.IsEmpty()) return;
    if (ringEndFrame_ == 0 && IsTimeForClear())
        ringEndFrame_ =
            gameLogic_.gameFrame +
            static_cast<int>(RingSeconds() / GameConfig::GetInstance().gameLogicInterval);
    constexpr int Closing = 3;  // for this many frames, the ring hardly shrinks
    hasWaitedForRing_ = ringEndFrame_ > 0 && gameLogic_.gameFrame >= ringEndFrame_ - Closing;
}

void SwipeTiming::CheckEarlySwipe() {
    // dropFarFrame is the last frame in which the shuttle is low enough for a clear. This is the
    // frame in which it lands.
    const int landingFrame = gameLogic_.badmintonLogic.predictionPoints.dropFarFrame;
    if (!canBeTooEarly_ || actor_.hitMgr.waitToHit.IsEmpty() ||
        landingFrame - gameLogic_.gameFrame <= EarliestClear())
        return;
    canBeTooEarly_ = false;
    ReportFailedSwipe(HasMissedSmash() ? LostBy::MissedSmash : LostBy::Early);
}

void SwipeTiming::ReportFailedSwipe(LostBy mistake) {
    const MatchGuide& guide = MatchGuide::Current();
    gameLogic_.statisticsMgr.OnWrongSwipe(mistake);
    willHitBadly = guide.IsTimingTaught() && !guide.GuideAwayScoreIsAdd();
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_SWIPE_FAIL, mistake);
}

void SwipeTiming::FailSmash(bool stumbles, bool isTooEarly) {
    actor_.hitMgr.ClearWaitHit();
    actor_.moveCtrl.StopMoving(false);
    actor_.PlayAnimation(gameLogic_.gameData.animationNameConfig.config.standSmashFail, 5);
    if (stumbles) {
        actor_.StartAction(std::make_unique<Stumble>(gameLogic_, actor_));
        MatchView::Current().PlaySfx("fight_ mistake_01");
    }
    // Before players learn to smash, no arrow points down. An earlier swipe returns the shuttle.
    const bool isLate = HasRingBeenLit() || !gameLogic_.IsWanted(ShotType::Stand_Smash);
    ReportFailedSwipe(isTooEarly ? LostBy::EarlySmash : isLate ? LostBy::Late : LostBy::LowSmash);
}

bool SwipeTiming::IsLowServe() const {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    return shuttle.lastHitInfo.shotType == ShotType::Serve &&
           shuttle.predictionPoints.maxHeightPoint.y < LowestServeToSmash;
}

bool SwipeTiming::WillRingBeLit() const {
    const PredictionPoints& points = gameLogic_.badmintonLogic.predictionPoints;
    const Fix64 reach = gameLogic_.gameData.baseConfig.hitBaseParamConfig.badmintonHitableDistance;
    return !hasRingBeenLit_ && !IsLowServe() && points.smashPoint != Fix64_3() &&
           Fix64_3::Distance(points.smashPoint.ProjectXZ(), points.fallPoint) < reach;
}
