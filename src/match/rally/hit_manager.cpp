/*
 * Turns planned shots into hits. A plan from a swipe or from the AI waits in waitToHit until
 * TryHitWait() finds the shuttle within reach and low enough; it is then converted to a HitInfo,
 * and DoHit() announces it and stores it in the match, which performs it later. The other methods
 * judge reach, height and timing, for the shuttle as it is now or, in GetHitFrame(), along its
 * predicted flight.
 */
#include "match/rally/hit_manager.h"

#include "core/events/match_events.h"
#include "match/actors/actor.h"
#include "match/match_guide.h"
#include "match/rally/game_logic.h"

void RVHitMgr::DoAccurateHit(const HitOp& op) {
    if (actor_.IsInAction()) return;
    waitToHit = op;
    // In a rally, the shot only waits for the shuttle, and a newer swipe replaces it. Only the
    // side that has yet to serve goes on and tries to hit at once.
    if (gameLogic_.badmintonLogic.hasBeenServed ||
        gameLogic_.gameData.isHomeCourtServe != actor_.isHomeCourt)
        return;
    TryHitWait();
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_BATTLE_SERVE);
}

// Checks neither a running action nor whose serve it is, and sets SINGLE_NORMAL in any case, so
// the caller must choose the right moment. In a running rally, setting the state again has no
// effect.
void RVHitMgr::DoAccurateHitSync(const HitOp& op) {
    waitToHit = op;
    TryHitWait();
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_BATTLE_SERVE);
    gameLogic_.SetState(GameState::SINGLE_NORMAL);
}

void RVHitMgr::TryHitWait(int forceLevel) {
    if (actor_.IsRobot() && waitToHit.shotType == ShotType::Miss) {
        // The plan stays in waitToHit, and the flag makes sure that the actor swings in vain only
        // once.
        if (std::exchange(waitToHit.isHited, true)) return;
        return actor_.DoMissHit();
    }

    const Fix64_3 position = gameLogic_.badmintonLogic.curPosition;
    // Outside its time window a smash becomes a bad shot, and high enough it becomes a jump smash.
    // This must come before the check below, whose target height depends on the type. The new type
    // is kept in waitToHit, even if the shot has to wait for a later call.
    if (waitToHit.shotType == ShotType::Stand_Smash) {
        if (!IsSmashTimingAvaildByBase(position))
            waitToHit.shotType = ShotType::Bad;
        else if (IsInFlySmashState())
            waitToHit.shotType = ShotType::Fly_Smash;
    }
    if (!IsHitTimingReady(position)) return;
    // While a guide teaches this shot, the player's hit gets perfect quality and is kept inside
    // the court, whatever the timing was.
    const bool isTaught =
        !actor_.IsRobot() && MatchGuide::Current().IsShotTaught(waitToHit.shotType);
    if (isTaught) forceLevel = RVBattleConst::PERFECT_QUALITY;
    HitInfo info = gameLogic_.hitInfoCreator.ConvertCommon(waitToHit, actor_, position,
                                                           actor_.IsRobot(), true, forceLevel);
    if (isTaught) gameLogic_.hitInfoCreator.KeepInside(info);
    // The plan must last until the conversion has read it, and be gone before DoHit() informs
    // others of the hit.
    ClearWaitHit();
    DoHit(info, true);
}

void RVHitMgr::TryAIHit() {
    RVHitInfoCreator& creator = gameLogic_.hitInfoCreator;
    // A return is only planned here and played later by TryHitWait(). A serve is played directly,
    // as soon as the shuttle is within reach.
    if (gameLogic_.badmintonLogic.hasBeenServed) {
        waitToHit = creator.GenAIHitBack(actor_);
        return;
    }
    const Fix64_3 position = gameLogic_.badmintonLogic.curPosition;
    if (!IsHitTimingAvaildByType(position, ShotType::Serve)) return;
    DoHit(creator.ConvertCommon(creator.GetServeHitInfo(actor_), actor_, position, false, true, -1),
          true);
    gameLogic_.SetState(GameState::SINGLE_NORMAL);
}

// Swaps the plan only if the replacement can still succeed. Suppose the planned shot needs 2 m and
// Drop_Far 0.5 m: a shuttle falling at 1.2 m leads to a new plan, but at 0.3 m the old one stays.
// A rising shuttle passes CanReach() at any height, so the plan stays too.
void RVHitMgr::ReplanIfTooLow() {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    const ShotType planned = ShotTypeHelper::GetBaseShotType(waitToHit.shotType);
    if (planned != ShotType::Miss && !shuttle.CanReach(config.GetMinHeight(planned)) &&
        shuttle.CanReach(config.GetMinHeight(ShotType::Drop_Far)))
        waitToHit = gameLogic_.hitInfoCreator.GenReplacementHitBack(actor_, waitToHit);
}

// Works on its own copy of the hit. The guide comes first, so that any change it makes there
// reaches the event, the skills, the actor and the match alike. Without isDelay, the hit waits for
// DoSyncHit().
void RVHitMgr::DoHit(HitInfo hitInfo, bool isDelay) {
    if (!gameLogic_.actorMgr.IsHomeField(hitInfo.hitActorID) && MatchGuide::Current().IsInGuide_5())
        MatchGuide::Current().GuideHitHandling(hitInfo);
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_PLAYER_HIT, hitInfo);
    gameLogic_.skills.OnPlayerHit(hitInfo);
    actor_.OnHit(hitInfo);
    if (isDelay)
        gameLogic_.AddHit(hitInfo);
    else
        gameLogic_.AddSyncHit(hitInfo);
}

// The widest check: it uses the forehand reach on both sides and the heights of all shots
// together. IsHitTimingAvaildByType() is the stricter one.
bool RVHitMgr::IsHitTimingAvaild(const Fix64_3& position) const {
    const HitBaseParamConfig& config = gameLogic_.gameData.baseConfig.hitBaseParamConfig;
    return IsDistanceAvaild(position, config.badmintonHitableDistance) &&
           IsTimingQualityAvaild(position.y, ShotType::None);
}

bool RVHitMgr::IsHitTimingAvaildByType(const Fix64_3& position, ShotType shotType) const {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const Fix64 x = actor_.props.position.x;
    // The robot faces the other way, so its backhand side is mirrored. For a shuttle at x = 0.4
    // and an actor at x = 1, the player needs the backhand reach and the robot the forehand reach.
    const bool backHand = actor_.IsRobot() ? position.x > x : position.x < x;
    const Fix64 reach = backHand ? config.hitBaseParamConfig.backhandHitableDistance
                                 : config.hitBaseParamConfig.badmintonHitableDistance;
    return IsDistanceAvaild(position, reach) && IsTimingQualityAvaild(position.y, shotType) &&
           (position.z < config.courtData.netCenterZ) == actor_.isHomeCourt;
}

bool RVHitMgr::IsHitTimingReady(const Fix64_3& position) const {
    return IsReadyFor(waitToHit, position);
}

// A planned shot waits until the shuttle is down at its target height: with a target of 1.8 m,
// nothing happens at 2.1 m, but 1.75 m is ready. An empty plan has no target, so reach and height
// alone decide.
bool RVHitMgr::IsReadyFor(const HitOp& shot, const Fix64_3& position) const {
    if (!IsHitTimingAvaild(position)) return false;
    return shot.IsEmpty() ||
           position.y <= GetTargetHitHeight(shot.shotType, position, shot.swipeTimeType);
}

// Holds a shot back while waiting would still improve it: the shuttle must be at the best quality
// level or already down at the perfect height.
bool RVHitMgr::IsHitable(const Fix64_3& position, ShotType planned) const {
    return planned != ShotType::None && planned != ShotType::Miss &&
           IsHitTimingAvaildByType(position, planned) &&
           (IsHitPerfectTiming(position) || HeightBelowOptimalAlert(position, planned));
}

// Returns the logic frame in which the shot would be played, or 0 if there is none within
// maxFrames.
int RVHitMgr::GetHitFrame(const HitOp& shot, int maxFrames) const {
    RVBadmintonLogic& shuttle = gameLogic_.badmintonLogic;
    if (shot.IsEmpty() || shuttle.lastHitInfo.IsEmpty() || !actor_.IsOpponentHitting()) return 0;
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const Fix64 lowest = config.GetMinHeight(shot.shotType);
    FlightPath& path = shuttle.PathFromNow();
    for (int i = 0; i < maxFrames; ++i) {
        const PredictedFlight& previous = path.After(i);
        // A falling shuttle below the lowest height of this shot can't come back up to it, so the
        // search ends.
        if (previous.velocity.y <= 0 && previous.position.y < lowest) break;
        const PredictedFlight& flight = path.After(i + 1);
        if (flight.hasLanded) break;
        if (!IsHitable(flight.position, shot.shotType)) continue;
        HitOp played = shot;
        // At this height, a smash becomes a jump smash.
        if (shot.shotType == ShotType::Stand_Smash && IsInFlySmashState(flight.position.y))
            played.shotType = ShotType::Fly_Smash;
        // Between ticks, gameFrame is already the number of the coming tick, which moves the
        // shuttle by its first step. The position after i + 1 steps therefore belongs to frame
        // gameFrame + i.
        if (IsReadyFor(played, flight.position)) return gameLogic_.gameFrame + i;
    }
    return 0;
}

bool RVHitMgr::IsHitPerfectTiming(const Fix64_3& position) const {
    return gameLogic_.gameData.baseConfig.GetShotQualityLevel(position, actor_.props.position) == 0;
}

// A perfect height of 0 or less sets no limit, so any height above the ground passes.
bool RVHitMgr::HeightBelowOptimalAlert(const Fix64_3& position, ShotType shotType) const {
    const Fix64 perfect = gameLogic_.gameData.baseConfig.GetPerfectHeight(shotType);
    return position.y > 0 && (perfect <= 0 || position.y <= perfect);
}

// Looks only at the ground plan; height is checked separately. The reach is squared here, so
// SqrtDistance() has to give the squared distance. A shuttle exactly at the limit is out of reach.
bool RVHitMgr::IsDistanceAvaild(const Fix64_3& position, Fix64 checkDistance) const {
    return Fix64_3::SqrtDistance(actor_.props.position.ProjectXZ(), position.ProjectXZ()) <
           checkDistance * checkDistance;
}

bool RVHitMgr::IsTimingQualityAvaild(Fix64 height, ShotType shotType) const {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    // None stands for any shot, so the range goes from the lowest clear to the highest jump smash.
    if (shotType == ShotType::None)
        return config.hitBaseParamConfig.minDropFarHeight <= height &&
               height <= config.hitBaseParamConfig.maxFlySmashHeight;
    const ShotType base = ShotTypeHelper::GetBaseShotType(shotType);
    return config.GetMinHeight(base) <= height && height <= config.GetMaxHeight(base);
}

Fix64 RVHitMgr::GetTargetHitHeight(ShotType shotType, const Fix64_3& position,
                                   SwipeTimeType swipeTimeType) const {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    return config.GetHitHeight(ShotTypeHelper::GetBaseShotType(shotType),
                               config.GetHalfCourtRowColumn(position).row, swipeTimeType);
}

// Accepts frames shortly before entering a zone or shortly after leaving it; a frame number of 0
// means that there is none. With frames of 0.02 s, leaveFrame 200 and a tolerance of 0.09 s, frame
// 204 passes (0.08 s) and frame 205 fails (0.10 s). Frames well inside the zone fail both tests,
// so callers must also check the position itself.
bool RVHitMgr::IsWithinTolerance(int leaveFrame, Fix64 after, int enterFrame, Fix64 before) const {
    const int frame = gameLogic_.gameFrame;
    const auto within = [](int frames, Fix64 tolerance) {
        return frames >= 0 &&
               Fix64(frames) * GameConfig::GetInstance().gameLogicInterval < tolerance;
    };
    return (leaveFrame > 0 && within(frame - leaveFrame, after)) ||
           (enterFrame > 0 && within(enterFrame - frame, before));
}

bool RVHitMgr::IsSmashTimingAvaildByBase(const Fix64_3& position) const {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const HitBaseParamConfig& heights = config.hitBaseParamConfig;
    const PredictionPoints& points = gameLogic_.badmintonLogic.predictionPoints;
    // The tolerance comes first, because it also accepts a shuttle that is outside the smash
    // heights at this moment.
    if (IsWithinTolerance(
            points.leaveSmashFrame, config.battleSettingData.overSmashTimeFaultTolerance,
            points.enterSmashFrame, config.battleSettingData.enterSmashTimeFaultTolerance))
        return true;
    return IsDistanceAvaild(position, heights.badmintonHitableDistance) &&
           heights.minSmashHeight <= position.y && position.y <= heights.maxFlySmashHeight;
}

bool RVHitMgr::IsInFlySmashState() const {
    return IsInFlySmashState(gameLogic_.badmintonLogic.curPosition.y);
}

// Requires the skill. After a bad shot of the opponent the height doesn't matter; otherwise the
// time tolerance or the height decides.
bool RVHitMgr::IsInFlySmashState(Fix64 height) const {
    if (!actor_.actorInfo.HasSkillEffectType(SkillEffectType::FlySmash)) return false;
    if (gameLogic_.badmintonLogic.lastHitInfo.IsBadShot()) return true;
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const PredictionPoints& points = gameLogic_.badmintonLogic.predictionPoints;
    return IsWithinTolerance(points.leaveFlySmashFrame,
                             config.battleSettingData.overFlySmashTimeFaultTolerance,
                             points.enterFlySmashFrame,
                             config.battleSettingData.enterFlySmashTimeFaultTolerance) ||
           config.IsInFlySmashHeight(height);
}

// Asks ahead of the hit, when its height is still open, so it only covers the case that doesn't
// depend on height.
bool RVHitMgr::PredictIsInFlySmashState() const {
    return actor_.actorInfo.HasSkillEffectType(SkillEffectType::FlySmash) &&
           gameLogic_.badmintonLogic.lastHitInfo.IsBadShot();
}

// Left as the actor sees it, so it is mirrored for the away side. With the actor at x = 1, a hit
// at x = 0.4 is on the left for home and on the right for away.
bool RVHitMgr::IsHitInActorLeft(Fix64 hitPosX) const {
    return (hitPosX <= actor_.props.position.x) == actor_.isHomeCourt;
}

// Only shows the swing of an actor under the player's control. No hit is stored, and waitToHit
// stays as it is.
void RVHitMgr::HandleHitFailure(ShotType shotType) {
    if (actor_.isPlayerControl) PlayHitAnimation(shotType);
}

void RVHitMgr::PlayHitAnimation(ShotType shotType) {
    actor_.moveCtrl.StopMoving(true);
    const RVAnimationConfig& names = gameLogic_.gameData.animationNameConfig;
    const std::string& name =
        names.GetHitAnimation(shotType, actor_.SideOfShuttle(), 2, actor_.isCoach);
    actor_.PlayAnimation(name, names.GetAnimationBlendTime(name));
}
