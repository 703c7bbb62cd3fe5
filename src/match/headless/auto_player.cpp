#include "match/headless/auto_player.h"

#include "match/ai/ai_states.h"
#include "match/rally/game_logic.h"

Fix64 AutoPlayer::Draw(Fix64 least, Fix64 most) {
    return random_.NextInRange(least, most);
}

std::optional<MatchCommand> AutoPlayer::Think(const RVGameLogic& logic, int frame) {
    const Actor* me = logic.actorMgr.GetHomeFieldActor();
    const bool serves = logic.curState == GameState::READY && logic.gameData.isHomeCourtServe;
    if (!serves) serveFrame_ = frame + FramesBeforeServe;
    const bool isComing = logic.IsPlaying() && me->IsOpponentHitting();
    if (!isComing) intention_ = ShotType::None;
    // A swipe that the last rally left unplayed does not keep it from serving.
    if (!serves && !me->hitMgr.waitToHit.IsEmpty()) return {};

    ShotType shot = ShotType::Drop_Far;
    if (isComing)
        shot = Answer(logic, *me);
    else if (!serves || frame < serveFrame_)
        return {};
    else
        serveFrame_ = frame + FramesBeforeServe;
    if (shot == ShotType::None) return {};

    // Somewhere at the far end, and a swipe counts only half of what it leaves the straight way by.
    const Fix64 straight = !serves ? 90 : me->IsLeftServer() ? 80 : 100;
    const Fix64 aside = serves ? 0 : me->props.position.x - Draw(Fix64(-1.8), Fix64(1.8));
    const Fix64 angle = straight + aside * 12 + Draw(-8, 8);
    return MatchCommand{.frame = frame,
                        .shotType = shot,
                        .angle = static_cast<float>(angle),
                        .strength = static_cast<float>(Draw(Fix64(0.1), Fix64(0.9))),
                        .swipeTimeType = static_cast<SwipeTimeType>(static_cast<int>(Draw(1, 4)))};
}

ShotType AutoPlayer::Answer(const RVGameLogic& logic, const Actor& me) {
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const PredictionPoints& points = shuttle.predictionPoints;
    if (points.IsEmpty()) return ShotType::None;
    if (intention_ == ShotType::None) {
        const Fix64 mood = Draw(0, 100);
        const bool isHigh = points.smashPoint != Fix64_3() && points.maxHeightPoint.y > 3;
        // The quicker a shuttle comes, the more often it is too quick.
        const bool isMissed =
            mood < Fix64(1200) / std::max(points.smashFrame - logic.gameFrame, 20);
        if (isMissed || AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, points.fallPoint))
            intention_ = ShotType::Miss;
        else if (isHigh && mood < 45)
            intention_ = ShotType::Stand_Smash;
        else
            intention_ = mood < 75 ? ShotType::Drop_Far : ShotType::Drop_Near;
    }
    if (intention_ == ShotType::Miss || !shuttle.BadmintonIsInField(true) ||
        shuttle.curVelocity.y > 0)
        return ShotType::None;
    if (intention_ != ShotType::Stand_Smash) return intention_;
    // A smash wants its moment; too late, it becomes a clear.
    const HitBaseParamConfig& heights = logic.gameData.baseConfig.hitBaseParamConfig;
    if (shuttle.curPosition.y < heights.minSmashHeight) return ShotType::Drop_Far;
    return shuttle.curPosition.y <= heights.maxSmashHeight &&
                   me.hitMgr.IsSmashTimingAvaildByBase(shuttle.curPosition)
               ? ShotType::Stand_Smash
               : ShotType::None;
}
