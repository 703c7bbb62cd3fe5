/*
 * Moves the shuttle frame by frame and decides who wins the rally when it comes down. OnReady
 * places it for the serve, OnHit starts a flight, and UpdateFrame advances it until its height
 * reaches 0, where OnOver judges the landing and passes the result to RVGameLogic. An empty
 * lastHitInfo means that no flight is running. Prediction and normal movement share path_, which
 * PathFromNow restarts from the current state, so both follow the same curve unless bullet time or
 * the net interferes.
 */
#include "match/rally/badminton_logic.h"

#include "core/analytics_reports.h"
#include "core/events/match_events.h"
#include "match/flight/badminton_simulation.h"
#include "match/match_log.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"

RVBadmintonLogic::RVBadmintonLogic(RVGameLogic& gameLogic)
    : gameLogic_(gameLogic), path_(gameLogic.gameData.baseConfig) {}

void RVBadmintonLogic::OnStartGame() {
    curPosition = curVelocity = onHitPosition = {};
    lastHitInfo = {};
    flyMotion = 0;
    predictionPoints = {};
    lastFinishState = {};
    isNetInTheWay = isInBulletTime_ = false;
    lastBulletTimeActor_ = -1;
}

void RVBadmintonLogic::UpdateFrame() {
    // The count rises before the comparison, and before the shuttle moves. A total of 3 therefore
    // slows two frames: in the third, 3 >= 3 ends the bullet time and the shuttle moves normally.
    if (isInBulletTime_ && Fix64(++curBulletTime_) >= totlaFrameTimes_) isInBulletTime_ = false;
    if (lastHitInfo.IsEmpty()) return;
    if (curPosition.y <= 0) return OnOver();  // the shuttle was hit at ground level

    // Must run before the shuttle moves, because the prediction starts at the current position.
    TryCalculateEndPos();
    const Fix64 interval = GameConfig::GetInstance().gameLogicInterval;
    const Fix64_3 previous = curPosition;
    // Bullet time shortens the time step, which the precomputed path can't express, so the motion
    // is calculated directly. At a rate of 0.25, the shuttle needs about four frames for the way
    // of one.
    if (isInBulletTime_) {
        const Fix64 rate = gameLogic_.gameData.baseConfig.GetResistenceDecresasingRate(
            lastHitInfo.shotType, flyMotion);
        BadmintonSimulationCalculator::Motion(curVelocity, curPosition, bulletTimeRate_ * interval,
                                              rate);
    } else {
        const PredictedFlight& next = PathFromNow().After(1);
        curPosition = next.position;
        curVelocity = next.velocity;
    }

    const Fix64 net = gameLogic_.gameData.baseConfig.courtData.netCenterZ;
    // True in either direction, when exactly one of the two positions lies before the net. A
    // position exactly at the net belongs to the far side.
    if ((previous.z < net) != (curPosition.z < net)) HandleNetCrossing(previous);
    flyMotion += interval;
    if (curPosition.y > 0) return;
    curPosition.y = 0;
    OnOver();
}

// Predicts once per shot: OnHit empties predictionPoints, and a filled prediction returns at once.
// If PredictFlight fails, nothing is announced, and the next frame tries again while the points
// are still empty.
void RVBadmintonLogic::TryCalculateEndPos() {
    if (!predictionPoints.IsEmpty()) return;
    const bool isHomeHit = gameLogic_.actorMgr.IsHomeField(lastHitInfo.hitActorID);
    if (!PredictFlight(gameLogic_.gameData.baseConfig, isHomeHit, gameLogic_.gameFrame,
                       PathFromNow(), predictionPoints))
        return;
    isNetInTheWay = WillHitNet();
    MatchView::Current().OnShuttleFallCalcEnd(predictionPoints.fallPoint, lastHitInfo);
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_HIT_RESULT_DOWNPOINT);
}

void RVBadmintonLogic::HandleNetCrossing(const Fix64_3& previous) {
    const BadmintonBaseConfig& config = gameLogic_.gameData.baseConfig;
    const CourtData& court = config.courtData;
    RVGameLog::Log("网球穿网 :{} {}", curPosition, curVelocity);
    MatchView::Current().OnShuttleNet();
    // The prediction can be wrong close to the edge of the net, because bullet time changes where
    // the shuttle is in each frame.
    isNetInTheWay = court.IsStoppedByNet(previous, curPosition);
    if (isNetInTheWay) {
        const Fix64_3 slowed = curVelocity * config.hitBaseParamConfig.ballFallVelocityRate;
        // Both cases start from the slowed velocity, and differ in which of its components they
        // reverse.
        if (CourtData::IsBallInNetBounds(previous, curPosition, court.upperPartNetBounds)) {
            // The shuttle touches the upper edge of the net and flies back.
            const Fix64 turn = Fix64(180) * Fix64::DegreeToRad;
            // Half a turn around the vertical axis: the cosine is -1 and the sine 0, so x and z
            // change sign while y stays. A slowed velocity of (1, -2, 4) becomes (-1, -2, -4).
            const Fix64 cos = Fix64::Cos(turn), sin = Fix64::Sin(turn);
            curVelocity = {slowed.x * cos - slowed.z * sin, slowed.y,
                           slowed.x * sin + slowed.z * cos};
            RVGameLog::Log("网球没有蹭网 ----- :{} {}", curPosition, curVelocity);
        } else {
            curVelocity = {slowed.x, -slowed.y, -slowed.z};
            MatchView::Current().OnShuttleFallNet();
        }
        // Back to the hitter's side of the net. Otherwise the shuttle would already be past the
        // net, and its way back would count as another crossing.
        curPosition = previous;
    }
    // The event is sent whenever the shuttle reaches the net, even if the net has stopped it.
    if (gameLogic_.actorMgr.IsHomeField(lastHitInfo.hitActorID))
        gameLogic_.Dispatcher().Dispatch(EventsDef::ON_HOME_HIT_ON_NET);
    else
        gameLogic_.Dispatcher().Dispatch(EventsDef::ON_AWAY_HIT_ON_NET);
}

// SetInitPosition clears lastHitInfo, which keeps UpdateFrame from moving the shuttle until the
// serve is hit. The receiving side is entered as the last hitter until OnHit stores the real one.
void RVBadmintonLogic::OnReady() {
    const bool isHomeServe = gameLogic_.gameData.isHomeCourtServe;
    hasBeenServed = false;
    predictionPoints.Reset();
    SetInitPosition(gameLogic_.gameData.baseConfig.GetBadmintonInitPosition(
        isHomeServe, gameLogic_.statisticsMgr.IsServeLeft(isHomeServe)));
    lastHitFromHomeField = !isHomeServe;
}

void RVBadmintonLogic::SetInitPosition(const Fix64_3& position) {
    curPosition = position;
    lastHitInfo = {};
    MatchView::Current().OnShuttleReady();
}

// Starts a new flight and drops what belonged to the previous one: bullet time, its actor, the
// prediction and the flight time. If the ID belongs to no actor, the hit counts as one from the
// away side and the logged distance is 0.
void RVBadmintonLogic::OnHit(const HitInfo& info) {
    isInBulletTime_ = false;
    lastBulletTimeActor_ = -1;
    curPosition = onHitPosition = info.hitPoint;
    curVelocity = info.velocity;
    lastHitInfo = info;
    predictionPoints.Reset();
    const Actor* hitter = gameLogic_.actorMgr.GetActor(info.hitActorID);
    lastHitFromHomeField = hitter && hitter->isHomeCourt;
    hasBeenServed = true;
    flyMotion = 0;
    MatchView::Current().OnShuttleHit(info);
    const Fix64 distance =
        hitter ? Fix64_3::SqrtDistance(curPosition, hitter->props.position) : Fix64();
    RVGameLog::Log("{}击球_实际击球：击球类型 = {}, 球高度 = {:.2f},击球距离 = {:.2f}",
                   lastHitFromHomeField ? "玩家" : "AI", static_cast<int>(info.shotType),
                   static_cast<float>(curPosition.y), static_cast<float>(distance));
}

void RVBadmintonLogic::ShowBadminton(bool isShow) {
    MatchView::Current().ShowShuttle(isShow);
}

// The home half is the one with the smaller z. The middle line itself belongs to it.
bool RVBadmintonLogic::BadmintonIsInField(bool isHomeField) const {
    const Fix64 middle = gameLogic_.gameData.baseConfig.courtData.venueBounds.Center().z;
    return (curPosition.z <= middle) == isHomeField;
}

// Returns the one shared path, so a later call changes what an earlier reference describes. Calls
// without a change of state in between describe the same flight.
FlightPath& RVBadmintonLogic::PathFromNow() {
    path_.SetNow({curPosition, curVelocity, flyMotion}, lastHitInfo.shotType);
    return path_;
}

// Tests each predicted step from the hitter's side, including the one that crosses the net, and
// stops there, at the landing or at MaxFrames. It relies on lastHitFromHomeField, which OnHit
// sets. Nothing moves during the loop, so After(i) counts from the same start each time.
bool RVBadmintonLogic::WillHitNet() {
    const CourtData& court = gameLogic_.gameData.baseConfig.courtData;
    const auto isAtHitter = [&](const Fix64_3& position) {
        return (position.z < court.netCenterZ) == lastHitFromHomeField;
    };
    Fix64_3 previous = curPosition;
    for (int i = 1; isAtHitter(previous) && i < PredictedFlight::MaxFrames; ++i) {
        const PredictedFlight& next = PathFromNow().After(i);
        if (court.IsStoppedByNet(previous, next.position)) return true;
        if (next.hasLanded) break;
        previous = next.position;
    }
    return false;
}

void RVBadmintonLogic::DoBulletTime(std::int64_t actorID, Fix64 totalFrameTimes, Fix64 rate) {
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_START_BULLET_TIME);
    // Set this before the parameters are checked. Otherwise, invalid parameters would log an error
    // in each frame, and not only once per shot.
    lastBulletTimeActor_ = actorID;
    // A rate of 0 would stop the shuttle in the air, since its time step is multiplied by the
    // rate. The event above has been sent even if the parameters are rejected here.
    if (totalFrameTimes <= 0 || rate <= 0) {
        engine::Log::Error("Match", "子弹时间配置错误:, 总帧数为={}, 子弹时间流速比例为={}",
                           totalFrameTimes.ToString(), rate.ToString());
        return;
    }
    bulletTimeRate_ = rate;
    totlaFrameTimes_ = totalFrameTimes;
    curBulletTime_ = 0;
    isInBulletTime_ = true;
}

// Only the actor that last started bullet time can cancel it. After a new hit the stored ID is -1,
// so a late call for the previous shot has no effect.
void RVBadmintonLogic::CancelBulletTime(std::int64_t actorID) {
    if (actorID == lastBulletTimeActor_) isInBulletTime_ = false;
}

BadmintonInfo RVBadmintonLogic::ConvertBadmintonInfo() const {
    return {curPosition, curVelocity, flyMotion, lastHitFromHomeField};
}

// Overwrites only the four values that ConvertBadmintonInfo returns. lastHitInfo and
// predictionPoints stay, so the flight goes on with the shot type already stored, and an existing
// prediction isn't renewed.
void RVBadmintonLogic::ForceSyncActorInfo(const BadmintonInfo& info) {
    curPosition = info.position;
    curVelocity = info.velocity;
    flyMotion = info.flyMotion;
    lastHitFromHomeField = info.lastHitFrom;
}

// Judges the landing at curPosition. The order matters: lastFinishState is filled before
// FinishSingle, because RVSpecializedTrainingLogic reads it there together with lastHitInfo. Only
// afterwards is lastHitInfo cleared, which keeps UpdateFrame from judging the same landing again.
void RVBadmintonLogic::OnOver() {
    const HitInfo lastHit = lastHitInfo;
    const Actor* home = gameLogic_.actorMgr.GetHomeFieldActor();
    const bool isHomeHit = home && home->id == lastHit.hitActorID;
    const bool isInside =
        gameLogic_.gameData.baseConfig.courtData.venueBounds.Contains(curPosition.ProjectXZ());
    const bool isOnHomeHalf = BadmintonIsInField(true);

    // Stays false if there is no home actor.
    bool isHomeWin = false;
    if (home)
        isHomeWin = lastHit.shotType == ShotType::Serve
                        ? IsHomeFieldWinByServe(isHomeHit)
                        : IsHomeFieldWin(isHomeHit, isOnHomeHalf, isInside);

    FinishState& state = lastFinishState;
    state = {};
    state.isHomeFieldWin = isHomeWin;
    state.isHomeFieldHit = isHomeHit;
    state.lastShotType = lastHit.shotType;
    state.speed = lastHit.speed;
    state.lastHitId = lastHit.hitActorID;
    if (!isInside) {
        RVGameLog::Log("出界");
        // Takes precedence over the net: a shuttle that lands outside on the hitter's own half is
        // reported as OutOfBounds.
        state.endReason = EndReasonType::OutOfBounds;
    } else if (isHomeHit == isOnHomeHalf) {
        state.endReason = isHomeHit ? EndReasonType::SelfNet : EndReasonType::OpponentNet;
    }

    // Comes after the other fields, because ReasonOf receives the state they describe.
    if (!isHomeWin) state.lostBy = gameLogic_.statisticsMgr.ReasonOf(state);

    // 3: outside the court. 1: inside, and the side that hit last wins. 2: inside, and that side
    // loses, for example because the shuttle fell on its own half.
    const int fallState = !isInside ? 3 : isHomeHit == isHomeWin ? 1 : 2;
    gameLogic_.FinishSingle(isHomeWin, curPosition, fallState);
    MatchView::Current().OnShuttleFinish(state);
    lastHitInfo = {};

    // Read after FinishSingle, so that the report contains any change the call made to the score.
    const RVGameStatistics& statistics = gameLogic_.statisticsMgr;
    AnalyticsReports::Current().ReportTovikEvent(
        "game_score", {{"bot_current_score", std::int64_t{statistics.awayCourtScore}},
                       {"player_current_score", std::int64_t{statistics.homeCourtScore}},
                       {"score_player_type", std::int64_t{isHomeWin ? 0 : 1}}});
}

// Whoever hit last must land the shuttle inside the other half. If the away side hits it out or
// onto its own half, the home side wins; if it lands inside the home half, the home side loses.
bool RVBadmintonLogic::IsHomeFieldWin(bool isHomeHit, bool isOnHomeHalf, bool isInside) const {
    if (isHomeHit) return !isOnHomeHalf && isInside;
    return !isOnHomeHalf || !isInside;
}

// A serve must land in its service box, not just in the other half. The comparison covers both
// servers: a home serve wins inside the box, while an away serve gives the home side the point
// only outside it.
bool RVBadmintonLogic::IsHomeFieldWinByServe(bool isHomeServe) const {
    const Fix64Bounds& box = gameLogic_.gameData.baseConfig.GetServeEffectBounds(
        isHomeServe, gameLogic_.statisticsMgr.IsServeLeft(isHomeServe));
    return box.Contains(curPosition.ProjectXZ()) == isHomeServe;
}
