#include "match_view/foreseen_hit.h"

#include <ranges>

#include "match/actors/actor.h"
#include "match/ai/ai_states.h"
#include "match/ai/shot_selection.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int MostSteps = 10;   // logic frames to look ahead
constexpr int FewestSteps = 3;  // for a swipe that is still being drawn

// Predicts the hit for a swipe that is still being drawn. When the pointer is released, the shot is
// hit at once, wherever the shuttle is.
ForeseenHit OfFinger(const Actor& player, ShotType drawn) {
    if (ShotTypeHelper::IsSmash(drawn) && !player.hitMgr.IsSmashRingLit()) return {};
    const RVBadmintonLogic& shuttle = player.gameLogic.badmintonLogic;
    PredictedFlight flight{shuttle.curPosition, shuttle.curVelocity, shuttle.flyMotion};
    int steps = 0;
    for (; steps < MostSteps && !player.hitMgr.IsHitTimingAvaild(flight.position); ++steps)
        flight.Step(player.gameLogic.gameData.baseConfig, shuttle.lastHitInfo.shotType);
    return {{.shotType = drawn, .swipeTimeType = SwipeTimeType::Middle},
            std::max(steps, FewestSteps)};
}

// Predicts the hit of a robot, which plays its best possible shot as soon as it reaches the
// shuttle. It does not hit a shuttle that will not cross the net or will land outside.
ForeseenHit OfOpponent(const Actor& opponent) {
    const RVGameLogic& logic = opponent.gameLogic;
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const RobotBehaviorData* const behavior = opponent.actorInfo.RobotBehavior();
    if (!behavior || !shuttle.BadmintonIsInField(opponent.isHomeCourt) ||
        AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, shuttle.predictionPoints.fallPoint))
        return {};
    const auto ranked = RobotBehaviorHelper::GetShotTypesByPriority(*behavior);
    PredictedFlight flight{shuttle.curPosition, shuttle.curVelocity, shuttle.flyMotion};
    for (int steps = 0; steps < MostSteps; ++steps) {
        for (const ShotType type : ranked | std::views::reverse) {
            if (!opponent.aiStatistics.CanPlayAgain(type) ||
                !opponent.hitMgr.IsHitTimingAvaildByType(flight.position, type))
                continue;
            const HitOp hit{.shotType = type, .swipeTimeType = SwipeTimeType::Middle};
            return {hit, opponent.hitMgr.GetHitFrame(hit) - logic.gameFrame};
        }
        flight.Step(logic.gameData.baseConfig, shuttle.lastHitInfo.shotType);
    }
    return {};
}

}  // namespace

ForeseenHit ForeseeHit(const Actor& actor, ShotType drawn) {
    const HitOp& planned = actor.hitMgr.waitToHit;
    ForeseenHit next;
    if (!planned.IsEmpty())
        next = {planned, actor.hitMgr.GetHitFrame() - actor.gameLogic.gameFrame};
    else if (!actor.IsInAction())
        next = actor.isHomeCourt ? OfFinger(actor, drawn) : OfOpponent(actor);
    return next.before >= 0 && next.before < MostSteps ? next : ForeseenHit();
}

Fix64_3 RacketPlace(const Actor& actor, const HitOp& shot) {
    const BadmintonBaseConfig& config = actor.gameLogic.gameData.baseConfig;
    const bool jumps = shot.shotType == ShotType::Stand_Smash && actor.hitMgr.IsInFlySmashState();
    const ShotType type = jumps ? ShotType::Fly_Smash : shot.shotType;
    const Fix64_3 place = actor.props.position - config.GetHitOffset(type, actor.isHomeCourt);
    return place + config.TryGetShotToPosition(type, config.GetHalfCourtRowColumn(place).row,
                                               shot.swipeTimeType);
}
