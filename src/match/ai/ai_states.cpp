/*
 * Decides in each logic frame what an actor does in its AI state: serve, wait, run to the shuttle,
 * hit it or walk back. AIStateBase has the steps that the states share, such as the hit tests,
 * bullet time and the run to a predicted point. The states read the shuttle's position and
 * prediction from gameLogic.badmintonLogic, and act through actor.hitMgr and actor.moveCtrl. The
 * planned shot, hitMgr.waitToHit, links these steps: it determines where the actor runs and when
 * it can hit.
 */
#include "match/ai/ai_states.h"

#include "match/actors/actor.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int FramesBeforeServe = 50;

// Returns the predicted position at which the actor has to stand to play this shot.
const Fix64_3& PointOf(const PredictionPoints& points, ShotType shotType) {
    const bool backHand = ShotTypeHelper::IsBackHand(shotType);
    switch (ShotTypeHelper::GetBaseShotType(shotType)) {
        case ShotType::Drop_Far:
            return backHand ? points.backHandDropFarPoint : points.dropFarPoint;
        case ShotType::Drop_Near:
            return backHand ? points.backHandDropNearPoint : points.dropNearPoint;
        case ShotType::Stand_Smash:
            return backHand ? points.backHandSmashPoint : points.smashPoint;
        case ShotType::Fly_Smash:
            return backHand ? points.backHandFlySmashPoint : points.flySmashPoint;
        case ShotType::Miss:
            return points.missPoint;
        default:
            return points.fallPoint;
    }
}

}  // namespace

void AIStateBase::DoHit() {
    actor.hitMgr.TryHitWait();
}

bool AIStateBase::IsHitableState() const {
    return actor.hitMgr.IsHitable(gameLogic.badmintonLogic.curPosition,
                                  actor.hitMgr.waitToHit.shotType);
}

// Here the minimum height of a Miss serves as an upper limit: the actor swings only once the
// shuttle has sunk to it. With 0.5, a shuttle at 0.6 is still too high.
bool AIStateBase::IsHitMissState() const {
    const Fix64_3& position = gameLogic.badmintonLogic.curPosition;
    return actor.hitMgr.waitToHit.shotType == ShotType::Miss &&
           actor.hitMgr.IsHitTimingAvaild(position) &&
           gameLogic.gameData.baseConfig.GetMinHeight(ShotType::Miss) >= position.y;
}

void AIStateBase::UpdateBulletTime() {
    RVBadmintonLogic& shuttle = gameLogic.badmintonLogic;
    // Bullet time gives the actor time to choose a shot, so it ends as soon as one is planned.
    if (!actor.hitMgr.waitToHit.IsEmpty())
        shuttle.CancelBulletTime(actor.id);
    else if (!shuttle.isNetInTheWay && IsBulletTiming() && shuttle.IsBulletTimeUseful(actor.id) &&
             !actor.IsExhausted())
        DoBulletTime();
}

bool AIStateBase::IsBulletTiming() const {
    const BadmintonBaseConfig& config = gameLogic.gameData.baseConfig;
    const Fix64_3& position = gameLogic.badmintonLogic.curPosition;
    if (!actor.hitMgr.IsDistanceAvaild(position,
                                       config.hitBaseParamConfig.badmintonHitableDistance))
        return false;
    const HitInfo& lastHit = gameLogic.badmintonLogic.lastHitInfo;
    const Actor* hitter = gameLogic.actorMgr.GetActor(lastHit.hitActorID);
    // In a drill, the limits of the robot that hit the shuttle replace those of the shot type. If
    // it has fewer than two limits, there is no bullet time at all.
    if (gameLogic.gameType == GameType::SpecializeTraining && hitter && hitter->IsRobot()) {
        const auto height = static_cast<float>(position.y);
        const auto& limits = hitter->actorInfo.RobotBehavior()->bullettimeHeightlimits;
        return limits.size() >= 2 && limits[0] <= height && height <= limits[1];
    }
    const HitConfig* incoming = config.TryGetHitConfig(lastHit.shotType);
    return incoming && incoming->minBulletHeight <= position.y &&
           position.y <= incoming->maxBulletHeight;
}

void AIStateBase::DoBulletTime() {
    const HitInfo& incoming = gameLogic.badmintonLogic.lastHitInfo;
    const HitConfig* config = gameLogic.gameData.baseConfig.TryGetHitConfig(incoming.shotType);
    if (!config) return;
    Fix64 frames = config->causeBulletTimeFrame;
    Fix64 rate = config->causeBulletTimeRate;
    const Actor* hitter = gameLogic.actorMgr.GetActor(incoming.hitActorID);
    // The robot's values are factors, not replacements: 30 frames and a totalFrameTimes of 1.5
    // give 45 frames. A value of 0 would make the result 0.
    if (hitter && hitter->IsRobot()) {
        const RobotBehaviorData& behavior = *hitter->actorInfo.RobotBehavior();
        frames = frames * Fix64(behavior.totalFrameTimes);
        rate = rate * Fix64(behavior.bullettimeRate);
    }
    gameLogic.badmintonLogic.DoBulletTime(actor.id, frames, rate);
}

void AIStateBase::AutomaticBallCatchRunning(const PredictionPoints& points) {
    // A run that the player steers takes precedence over this automatic one.
    if (actor.isStunned || (!actor.IsRobot() && actor.isManualMoving)) return;
    // The point is zero if the shuttle stays too low for the planned shot. The actor then runs to
    // the place where the shuttle will land.
    const Fix64_3& point = PointOf(points, actor.hitMgr.waitToHit.shotType);
    const Fix64_3 target = (point == Fix64_3() ? points.fallPoint : point).ProjectXZ();
    const Fix64_3 position = actor.props.position.ProjectXZ();
    const Fix64 racket = gameLogic.gameData.baseConfig.hitBaseParamConfig.racketLength;
    // Besides avoiding needless steps, this ensures that the two points differ, so the direction
    // below is not a zero vector.
    if (Fix64_3::SqrtDistance(position, target) <= racket * racket) return;
    // Stops one racket length before the target, on the side from which the actor comes. From x =
    // 1 to a target at x = 4 with a racket length of 0.6, it runs to 3.4.
    const Fix64_3 destination = target + (position - target).Nomalize() * racket;
    // The destination is calculated anew in each frame. Without this check, small differences
    // would restart the run, and MoveToTarget() would reset the speed and the animation each time.
    if (!actor.moveCtrl.IsTargetEqual(destination))
        actor.moveCtrl.MoveToTarget(destination, false,
                                    gameLogic.gameData.animationNameConfig.GetWaitHitIdleStr());
}

// Can be called in each frame: it leaves a current run alone, and MoveToTarget() ignores a target
// that the actor has practically reached.
void AIStateBase::WalkToMiddle(std::string_view finishAni) {
    if (actor.isStunned || actor.moveCtrl.isMoving) return;
    const CourtData& court = gameLogic.gameData.baseConfig.courtData;
    actor.moveCtrl.MoveToTarget(actor.isHomeCourt ? court.homeCourtCenter : court.awayCourtCenter,
                                true, finishAni);
}

void AIReadyToServeState::OnEnter() {
    actor.ResetPosition(false);
    actor.PlanToServe(true);
    actor.PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitServeAniName(), 0);
    curFrame_ = 0;
    // While the actor waits to serve, its own shuttle is shown instead of the one in play.
    // OnExit() has to undo both calls and PlanToServe().
    actor.ShowBadminton(true);
    gameLogic.badmintonLogic.ShowBadminton(false);
}

void AIReadyToServeState::UpdateFrame() {
    ++curFrame_;
    // The offset is mirrored for the away actor, but the height is absolute. With a body at x = 1
    // and an offset of 0.3, the shuttle is at 1.3 for the home actor and at 0.7 for the away
    // actor.
    const Fix64_3& hand = gameLogic.gameData.baseConfig.actorPosInCourt.serveOffsetPos;
    const Fix64_3& body = actor.props.position;
    gameLogic.badmintonLogic.curPosition = actor.isHomeCourt
                                               ? Fix64_3(body.x + hand.x, hand.y, body.z + hand.z)
                                               : Fix64_3(body.x - hand.x, hand.y, body.z - hand.z);
    // The counter is increased first, so the first attempt comes in the 50th update after
    // OnEnter(). It is repeated in each update until the state changes.
    if (curFrame_ >= FramesBeforeServe && !actor.isPlayerControl) actor.hitMgr.TryAIHit();
}

void AIReadyToServeState::OnExit() {
    actor.ShowBadminton(false);
    gameLogic.badmintonLogic.ShowBadminton(true);
    actor.PlanToServe(false);
}

void AIReadyBeServedState::OnEnter() {
    actor.ResetPosition(false);
    actor.PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitBeServeAniName(), 0);
}

// In a drill, ResetPosition() leaves the player where the last rally ended. The ball launcher aims
// at them, so after some missed shuttles they would stand at the edge of the court.
void AIReadyBeServedState::UpdateFrame() {
    if (gameLogic.gameType == GameType::SpecializeTraining)
        WalkToMiddle(gameLogic.gameData.animationNameConfig.GetWaitBeServeAniName());
}

// The rally is over. A mistake in it must not affect the next serve.
void AIPlayingPlayerState::OnExit() {
    AIStateBase::OnExit();
    actor.swipeTiming.Reset();
}

void AIPlayingPlayerState::UpdateFrame() {
    if (actor.IsOpponentHitting())
        Return();
    else
        WalkBack();
}

void AIPlayingPlayerState::WalkBack() {
    actor.swipeTiming.Reset();
    // After the rally, no new walk starts, so the player's actor is not drawn to the middle.
    if (gameLogic.IsPlaying()) WalkToMiddle();
}

void AIPlayingPlayerState::Return() {
    // Comes before the early return, so that a planned shot ends bullet time even while the actor
    // is in an action.
    UpdateBulletTime();
    if (actor.IsInAction() || actor.swipeTiming.UpdatePlannedShot()) return;
    const PredictionPoints& points = gameLogic.badmintonLogic.predictionPoints;
    if (IsHitMissState())
        DoHit();
    else if (!points.IsEmpty())
        AutomaticBallCatchRunning(points);
}

void AIPlayingAutoHitState::UpdateFrame() {
    if (isFinish) return;
    if (actor.IsOpponentHitting())
        Return();
    else
        WalkBack();
}

void AIPlayingAutoHitState::Return() {
    // Prepares the next WalkBack(): it waits for the full time again and chooses a new place.
    tempTargetCenterPosition_ = {};
    curWaitTime_ = Fix64::Zero;
    const PredictionPoints& points = gameLogic.badmintonLogic.predictionPoints;
    const HitInfo& pending = gameLogic.hitInfo;
    // Prevents a second shot at the same shuttle while the actor's own hit is still stored in
    // gameLogic.hitInfo.
    const bool alreadyHit = !pending.IsEmpty() && pending.hitActorID == actor.id;
    if (actor.IsInAction() || points.IsEmpty() || alreadyHit) return;

    if (!actor.hitMgr.waitToHit.IsEmpty()) {
        // A shuttle that is going to land outside gets no planned shot, although the actor may
        // still run towards it below.
        actor.hitMgr.ReplanIfTooLow();
    } else if (!ThinkingBallIsOutBounds(gameLogic, points.fallPoint)) {
        actor.hitMgr.TryAIHit();
        // The new shot belongs to a new approach, so RunTooLate() has to choose its wrong place
        // again.
        mistake_ = nullptr;
    }
    // Tested before running, so that a planned Miss whose moment has come is played instead of
    // prolonging the run.
    if (IsHitableState() || IsHitMissState())
        DoHit();
    else if (actor.hitMgr.waitToHit.shotType == ShotType::Miss)
        RunTooLate(points);
    else
        AutomaticBallCatchRunning(points);
}

// Makes a planned miss look like a misjudgement. The robot first runs to a wrong place, at a speed
// that brings it there shortly before the shuttle comes down, and then turns to the real point
// when it is too late.
void AIPlayingAutoHitState::RunTooLate(const PredictionPoints& points) {
    // Where the robot expects the shuttle, in metres from the real landing point: x towards the
    // other side of the court, z towards the back line. Each place is 2.5 metres away, and none is
    // straight in front of the landing point, because the shuttle would fly past within reach.
    static constexpr Fix64_3 Mistakes[] = {{2.5f, 0.0f}, {2.0f, 1.5f}, {2.4f, -0.7f}};
    constexpr Fix64 SecondsBack(0.45f);  // too short to reach the shuttle, but not to lunge for it
    constexpr Fix64 SlowestRun = 1;      // slower robots would seem to run on the spot
    if (actor.isStunned || actor.hitMgr.waitToHit.isHited) return;
    // With 60 frames left and an interval of 0.02 seconds, this is 1.2 - 0.45 = 0.75 seconds.
    const Fix64 secondsLeft = Fix64(points.dropFarFrame - gameLogic.gameFrame) *
                                  GameConfig::GetInstance().gameLogicInterval -
                              SecondsBack;
    // The time for the wrong place is over. This also keeps the division by secondsLeft below from
    // dividing by zero.
    if (secondsLeft <= 0) return AutomaticBallCatchRunning(points);

    const auto guessFor = [&](const Fix64_3& mistake) {
        const Fix64_3& landing = points.fallPoint;
        // Mirrors the mistake so that x points across the middle: with a mistake of 2.5, a landing
        // point at 1 gives -1.5, and one at -1 gives 1.5. Clamping may bring the place closer to
        // the landing point.
        return actor.moveCtrl.ClampToBounds(
            {landing.x > 0 ? landing.x - mistake.x : landing.x + mistake.x, landing.y,
             actor.isHomeCourt ? landing.z - mistake.z : landing.z + mistake.z});
    };
    if (!mistake_) {
        // Robots that stand where they expect the shuttle would seem to watch it, so they choose a
        // place that is far enough away. After each point, they prefer another one.
        constexpr Fix64 ShortestRun(1.5f);  // metres
        const RVGameStatistics& score = gameLogic.statisticsMgr;
        Fix64 longest = -1;
        for (int i = 0; i < std::ssize(Mistakes); ++i) {
            // The total score determines which place is tried first: at 3:2, 5 % 3 = 2, so the
            // order is 2, 0, 1.
            const Fix64_3& mistake =
                Mistakes[(score.homeCourtScore + score.awayCourtScore + i) % std::ssize(Mistakes)];
            // The cap makes all places that are far enough away equal, and the first of them wins.
            // Distances of 1.2, 2 and 3 count as 1.2, 1.5 and 1.5, so the second place is chosen.
            // If none is far enough, the farthest wins.
            const Fix64 distance =
                Fix64::Min(ShortestRun, Fix64_3::Distance(guessFor(mistake), actor.props.position));
            if (distance > longest) mistake_ = &mistake, longest = distance;
        }
    }
    const Fix64_3 guess = guessFor(*mistake_);
    // Passed on only when a run starts, as a limit: 1.5 metres in 0.75 seconds give 2 metres per
    // second. A robot that cannot run so fast arrives later.
    const Fix64 speed = Fix64_3::Distance(guess, actor.props.position) / secondsLeft;
    if (!actor.moveCtrl.IsTargetEqual(guess))
        actor.moveCtrl.MoveToTarget(guess, false,
                                    gameLogic.gameData.animationNameConfig.GetWaitHitIdleStr(),
                                    std::max(speed, SlowestRun));
}

void AIPlayingAutoHitState::WalkBack() {
    const Fix64 waitTime = gameLogic.gameData.baseConfig.actorBaseConfig.runWaitTime;
    // A stun delays the walk but not the waiting time, which goes on counting below.
    if (curWaitTime_ >= waitTime && !actor.isStunned) {
        // Zero means that no place has been chosen since the last return. The choice is kept,
        // because a new random place in each frame would keep changing the run.
        if (tempTargetCenterPosition_ == Fix64_3())
            tempTargetCenterPosition_ = actor.RandomCenterV3();
        if (actor.moveCtrl.target != tempTargetCenterPosition_)
            actor.moveCtrl.MoveToTarget(tempTargetCenterPosition_, true);
    }
    // Drops the plan for the previous shuttle, so that Return() plans a new shot for the next one.
    actor.hitMgr.ClearWaitHit();
    curWaitTime_ += GameConfig::GetInstance().gameLogicInterval;
}

bool AIPlayingAutoHitState::ThinkingBallIsOutBounds(const RVGameLogic& gameLogic,
                                                    const Fix64_3& downPoint) {
    // A zero point means that there is no landing point to judge, so no shot is planned for it.
    if (downPoint == Fix64_3()) return true;
    const BadmintonBaseConfig& config = gameLogic.gameData.baseConfig;
    if (gameLogic.badmintonLogic.lastHitInfo.shotType != ShotType::Serve)
        return !config.courtData.venueBounds.Contains(downPoint);
    // A serve has to land in the service area that belongs to the serving side and its current
    // serving position, not just inside the court.
    const bool isHomeServe = gameLogic.gameData.isHomeCourtServe;
    return !config
                .GetServeEffectBounds(isHomeServe, gameLogic.statisticsMgr.IsServeLeft(isHomeServe))
                .Contains(downPoint);
}

void AIFreeState::OnEnter() {
    actor.PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitStr(), 0);
}

void AIFreeState::UpdateFrame() {
    // The coach aims at the player. If the player stayed at a side line, some shuttles would land
    // outside the court.
    if (gameLogic.curState == GameState::READY) return WalkToMiddle();
    if (!actor.IsOpponentHitting() || actor.IsInAction()) return;
    // Hitting ends the frame, so bullet time is only considered while the shuttle cannot be hit
    // yet.
    if (IsHitableState() || IsHitMissState()) return DoHit();
    UpdateBulletTime();
    const PredictionPoints& points = gameLogic.badmintonLogic.predictionPoints;
    if (!points.IsEmpty()) AutomaticBallCatchRunning(points);
}

void AIWaitState::OnEnter() {
    gameLogic.badmintonLogic.SetInitPosition(
        gameLogic.gameData.baseConfig.actorPosInCourt.homeWaitPos);
    actor.PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitStr(), 0);
}

// ActorAI does not create this state itself, so it has to be passed to ForceChangeState(), after
// which Thinking() no longer replaces it.
void AIFreeMove::OnEnter() {
    actor.PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitStr(), 0);
    actor.ResetPosition(false);
}
