/*
 * Advances an actor's position by one logic step per UpdateFrame(). MoveToTarget() stores a
 * destination and starts the running animation; UpdateMove() then speeds up, brakes and steps
 * towards it until StopMoving() ends the run. A stun takes precedence: while it lasts, the run is
 * suspended, and the position follows the slide that SetStunMoveInfo() has stored.
 */
#include "match/actors/actor_move_ctrl.h"

#include "match/actors/actor.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"

RVActorMoveCtrl::RVActorMoveCtrl(Actor& actor, const RVGameLogic& logic)
    : actor_(actor),
      gameLogic_(logic),
      limitBounds_(logic.gameData.baseConfig.GetMoveBounds(actor.isHomeCourt)) {}

void RVActorMoveCtrl::UpdateFrame() {
    if (actor_.isStunned)
        UpdateStun();
    else if (isMoving)
        UpdateMove();
}

void RVActorMoveCtrl::MoveToTarget(const Fix64_3& newTarget, bool toCenter,
                                   std::string_view finishAni, Fix64 maxSpeed) {
    // Set before the early returns, so IsToCenter() reflects the latest request even if no new run
    // starts.
    toCenterFlag_ = toCenter;
    if (isMoving && target == newTarget) return;
    const Fix64_3 position = actor_.props.position;
    if (Fix64_3::Distance(position, newTarget) <= Fix64(0.1f)) return;

    target = newTarget;
    // `target` keeps the requested point. A repeated request for a point outside the bounds
    // therefore still matches it above and does not restart the run.
    realTarget_ = ClampToBounds(newTarget);
    // Only a view is stored, so the caller's string must stay alive until the run ends.
    finishAni_ = finishAni;
    maxSpeed_ = maxSpeed;
    isMoving = true;
    hasSwitchedToShortRun = Fix64_3::Distance(position, realTarget_) <
                            gameLogic_.gameData.baseConfig.battleSettingData.shortRunThreshold;
    actor_.PlayMoveAnimation(gameLogic_.gameData.animationNameConfig.GetShortRunAnimation(
                                 position, realTarget_, !actor_.isHomeCourt),
                             GetMoveSpeed());
    MatchView::Current().SetAnimSpeed(actor_, 0.5f);
    curSpeed = gameLogic_.gameData.baseConfig.actorAttrAboutConfig.actorStartSpeed;
}

void RVActorMoveCtrl::UpdateMove() {
    const Fix64_3 position = actor_.props.position;
    if (realTarget_ == position) return StopMoving(true);

    const Fix64 interval = GameConfig::GetInstance().gameLogicInterval;
    const Fix64 distance = Fix64_3::Distance(position, realTarget_);
    const Fix64 change = actor_.props.GetAcceleration() * interval;
    if (distance < actor_.props.GetMinDecelerateDistance()) {
        const Fix64 minSpeed = gameLogic_.gameData.baseConfig.actorAttrAboutConfig.actorMinSpeed;
        // Braking stops at the minimum speed, so that the actor does not come to a halt before the
        // target.
        curSpeed = Fix64::Max(curSpeed - change, minSpeed);
    } else if (curSpeed < GetMoveSpeed()) {
        // The last increase may exceed the limit by less than one change: with a limit of 5 and a
        // change of 0.4, 4.8 becomes 5.2 and then stays.
        curSpeed = curSpeed + change;
    }

    const Fix64 speed = maxSpeed_ > Fix64::Zero ? Fix64::Min(curSpeed, maxSpeed_) : curSpeed;
    const Fix64 step = speed * interval;
    // Lands exactly on the target instead of running past it, for example if 0.05 is left and the
    // step is 0.08.
    if (distance <= step) {
        actor_.props.position = realTarget_;
        StopMoving(true);
    } else {
        actor_.props.position = position + (realTarget_ - position) / distance * step;
    }
}

Fix64 RVActorMoveCtrl::GetMoveSpeed() const {
    Fix64 speed = actor_.props.GetSpeed();
    if (actor_.isManualMoving) speed = speed * actor_.manualMoveSpeed;
    return speed * actor_.props.GetSpeedRate();
}

Fix64_3 RVActorMoveCtrl::ClampToBounds(const Fix64_3& point) const {
    const Fix64_3 min = limitBounds_.Min();
    const Fix64_3 max = limitBounds_.Max();
    return {Fix64::Clamp(point.x, min.x, max.x), point.y, Fix64::Clamp(point.z, min.z, max.z)};
}

void RVActorMoveCtrl::StopMoving(bool playWait) {
    // An actor that is not running keeps its current animation.
    if (!isMoving) return;
    isMoving = false;
    toCenterFlag_ = false;
    actor_.isManualMoving = false;

    const RVAnimationConfig& names = gameLogic_.gameData.animationNameConfig;
    if (!finishAni_.empty())
        actor_.PlayAnimation(std::exchange(finishAni_, {}), 0);
    else if (playWait && !names.IsDiveAnimation(actor_.lastAnimationName))
        actor_.PlayAnimation(names.GetWaitStr(), 0);
}

void RVActorMoveCtrl::SetStunMoveInfo(const Fix64_3& endPosition, Fix64 duration) {
    // Avoids the division by zero below. The slide that was stored before stays unchanged.
    if (duration <= Fix64::Zero) return;
    stunStartPos_ = actor_.props.position;
    stunEndPos_ = endPosition;
    stunTimer_ = Fix64::Zero;
    // For a duration of 0.5 seconds the factor is 2, so after 0.25 seconds the progress is 0.5.
    stunLerpFactor_ = Fix64::One / duration;
}

void RVActorMoveCtrl::UpdateStun() {
    if (stunEndPos_ == Fix64_3()) return;
    const Fix64 progress = Fix64::Clamp(stunTimer_ * stunLerpFactor_, Fix64::Zero, Fix64::One);
    actor_.props.position = Fix64_3::Lerp(stunStartPos_, stunEndPos_, progress);
    stunTimer_ = stunTimer_ + GameConfig::GetInstance().gameLogicInterval;
}

bool RVActorMoveCtrl::IsTargetEqual(const Fix64_3& other) const {
    return Fix64_3::SqrtDistance(target, other) <= Fix64(0.01f) * Fix64(0.01f);
}

void RVActorMoveCtrl::ForceSync(bool moving, const Fix64_3& newTarget) {
    if (moving)
        MoveToTarget(newTarget, false);
    else
        StopMoving(false);
}

void RVActorMoveCtrl::OnReady() {
    // Ends the run without StopMoving(), so that no finishing or idle animation starts.
    isMoving = false;
    hasSwitchedToShortRun = false;
    actor_.isManualMoving = false;
}
