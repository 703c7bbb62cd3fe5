#include "match/rally/swipe_timing.h"

#include "core/events/match_events.h"
#include "match/actors/actor.h"
#include "match/match_guide.h"
#include "match/match_show.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int FramesToReact = 35;  // to swipe a smash after its ring was lit
constexpr int FramesToWait = 30;   // before the landing, a swipe is not too early

// After a smash at the air, the actor can neither run nor hit for a moment.
class Stumble : public ActionBase {
  public:
    using ActionBase::ActionBase;

    void UpdateFrame() override {
        ActionBase::UpdateFrame();
        if (updateTime >= Fix64(0.8f)) Finish();
    }
};

}  // namespace

void SwipeTiming::Forget() {
    ringFrame_ = 0;
    isTimely_ = isJudged_ = actor_.hitMgr.isSpoilt = false;
}

// A planned shot waits until it can be hit well. To make the player watch the shuttle, a smash
// waits only if it was swiped while its ring was lit or shortly after. After a swipe that was too
// early, or a smash at the air, the shuttle is hit badly, unless the player smashes it just in
// time. These rules apply only after a guide has explained them.
bool SwipeTiming::PlaySwipe() {
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const bool isTaught = MatchGuide::Current().IsTimingTaught();
    HitOp& planned = actor_.hitMgr.waitToHit;
    const bool isSmash = ShotTypeHelper::IsSmash(planned.shotType) && gameLogic_.IsPlaying();
    const bool isTooLow = !shuttle.CanReach(config.GetMinHeight(ShotType::Stand_Smash));
    WatchRing(isSmash);
    if (isTaught && !isSmash) CheckEarlySwipe();

    if (actor_.hitMgr.IsHitable(shuttle.curPosition, planned.shotType)) {
        actor_.hitMgr.TryHitWait(actor_.hitMgr.isSpoilt ? RVBattleConst::BAD_QUALITY : -1);
    } else if (isSmash && !isTimely_ && (isTaught || isTooLow)) {
        SmashAir(isTaught);
        const bool isEarly = !isTooLow && WillRingBeLit();
        gameLogic_.statisticsMgr.earlySwipeCount += isEarly;
        Spoil(isEarly);
    } else if (isSmash && isTooLow) {
        planned.shotType = ShotType::Drop_Far;
        isJudged_ = true;  // the smash was swiped in time
    } else {
        return false;
    }
    return true;
}

void SwipeTiming::WatchRing(bool isSmash) {
    const int frame = gameLogic_.gameFrame;
    if (ringFrame_ == 0 && actor_.hitMgr.IsSmashRingLit()) ringFrame_ = frame;
    const bool wasJustLit =
        !actor_.hitMgr.isSpoilt && ringFrame_ > 0 && frame - ringFrame_ < FramesToReact;
    isTimely_ = isSmash && (isTimely_ || wasJustLit || actor_.hitMgr.IsSmashRingLit());
}

void SwipeTiming::CheckEarlySwipe() {
    // dropFarFrame is the last frame in which the shuttle is low enough for a clear, so it is the
    // frame of the landing.
    const int landingFrame = gameLogic_.badmintonLogic.predictionPoints.dropFarFrame;
    if (isJudged_ || actor_.hitMgr.waitToHit.IsEmpty() ||
        landingFrame - gameLogic_.gameFrame <= FramesToWait)
        return;
    isJudged_ = true;
    Spoil(true);
}

void SwipeTiming::Spoil(bool isEarly) {
    const MatchGuide& guide = MatchGuide::Current();
    actor_.hitMgr.isSpoilt = guide.IsTimingTaught() && !guide.GuideAwayScoreIsAdd();
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_SWIPE_FAIL, isEarly);
}

void SwipeTiming::SmashAir(bool costsTime) {
    actor_.hitMgr.ClearWaitHit();
    actor_.moveCtrl.StopMoving(false);
    actor_.PlayAnimation(gameLogic_.gameData.animationNameConfig.config.standSmashFail, 5);
    if (!costsTime) return;
    actor_.StartAction(std::make_unique<Stumble>(gameLogic_, actor_));
    MatchShow::Current().PlaySfx("fight_ mistake_01");
}

bool SwipeTiming::WillRingBeLit() const {
    const PredictionPoints& points = gameLogic_.badmintonLogic.predictionPoints;
    const Fix64 reach = gameLogic_.gameData.baseConfig.hitBaseParamConfig.badmintonHitableDistance;
    return ringFrame_ == 0 && points.smashPoint != Fix64_3() &&
           Fix64_3::Distance(points.smashPoint.ProjectXZ(), points.fallPoint) < reach;
}
