#include "match_view/views/hit_prediction.h"

#include <ranges>

#include "match/actors/actor.h"
#include "match/ai/ai_states.h"
#include "match/ai/shot_selection.h"
#include "match/rally/game_logic.h"

namespace {

// How many logic frames the prediction looks ahead.
constexpr int MaxSteps = 10;
// While the player is still swiping, the hit is expected in this many logic frames at the earliest.
constexpr int MinSteps = 3;

// Predicts the hit for a swipe that the player has not finished. The character can't hit the
// shuttle before the player releases the pointer.
PredictedHit PredictSwipedHit(const Actor& player, ShotType swipedShot) {
    if (ShotTypeHelper::IsSmash(swipedShot) && !player.swipeTiming.IsSmashRingLit()) return {};
    const HitOp shot{.shotType = swipedShot, .swipeTimeType = SwipeTimeType::Middle};
    const int frame = player.hitMgr.GetHitFrame(shot, MaxSteps);
    if (frame == 0) return {};
    return {shot, std::max(frame - player.gameLogic.gameFrame, MinSteps)};
}

// Predicts the hit of a robot, which plays its best possible shot as soon as it reaches the
// shuttle. It does not hit a shuttle that will not cross the net or will land outside.
PredictedHit PredictRobotHit(const Actor& opponent) {
    const RVGameLogic& logic = opponent.gameLogic;
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const RobotBehaviorData* const behavior = opponent.actorInfo.RobotBehavior();
    if (!behavior || !shuttle.BadmintonIsInField(opponent.isHomeCourt) ||
        AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, shuttle.predictionPoints.fallPoint))
        return {};
    const auto ranked = RobotBehaviorHelper::GetShotTypesByPriority(*behavior);
    PredictedFlight flight{shuttle.curPosition, shuttle.curVelocity, shuttle.flyMotion};
    for (int steps = 0; steps < MaxSteps; ++steps) {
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

PredictedHit PredictHit(const Actor& actor, ShotType swipedShot) {
    const HitOp& planned = actor.hitMgr.waitToHit;
    PredictedHit next;
    if (!planned.IsEmpty())
        next = {planned, actor.hitMgr.GetHitFrame() - actor.gameLogic.gameFrame};
    else if (!actor.IsInAction())
        next = actor.isHomeCourt ? PredictSwipedHit(actor, swipedShot) : PredictRobotHit(actor);
    return next.framesLeft >= 0 && next.framesLeft < MaxSteps ? next : PredictedHit();
}

Fix64_3 PredictHitPosition(const Actor& actor, const HitOp& shot) {
    const BadmintonBaseConfig& config = actor.gameLogic.gameData.baseConfig;
    const bool jumps = shot.shotType == ShotType::Stand_Smash && actor.hitMgr.IsInFlySmashState();
    const ShotType type = jumps ? ShotType::Fly_Smash : shot.shotType;
    const Fix64_3 position = actor.props.position - config.GetHitOffset(type, actor.isHomeCourt);
    return position + config.TryGetShotToPosition(type, config.GetHalfCourtRowColumn(position).row,
                                                  shot.swipeTimeType);
}
