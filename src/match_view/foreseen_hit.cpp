#include "match_view/foreseen_hit.h"

#include <ranges>

#include "match/actors/actor.h"
#include "match/ai/ai_states.h"
#include "match/ai/shot_selection.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int MostSteps = 10;   // to look ahead
constexpr int FewestSteps = 3;  // for a shot that the finger still draws

// A finger on the court hits as soon as it is lifted, wherever the shuttle is then.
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

// Who takes the best shot that the shuttle allows decides when it is there, if it comes over the
// net. What flies out he lets go.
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
            if (!opponent.aiStatistics.MayPlay(type) ||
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
