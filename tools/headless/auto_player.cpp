#include "headless/auto_player.h"

#include "match/ai/ai_states.h"
#include "match/ai/swipe_time.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int FramesPerSecond = 50;
constexpr int ServePauseFrames = 60, ReactionFrames = 12, BlindPauseFrames = 20,
              SteadyPauseFrames = 70, FlickPauseFrames = 20;
constexpr int RunDelayFrames = 5, RunFrames = 20;
constexpr int RushDelayFrames = 25, RushFrames = 57;

}  // namespace

float AutoPlayer::SwipeSeconds(SwipeTimeType time) {
    return time == SwipeTimeType::Short ? 0.08f : time == SwipeTimeType::Middle ? 0.2f : 0.35f;
}

Fix64 AutoPlayer::RandomError(Fix64 typical) {
    return Draw(-typical, typical) + Draw(-typical, typical) + Draw(-typical, typical);
}

std::optional<MatchCommand> AutoPlayer::FinishSwipe(const RVGameLogic& logic, int frame) {
    if (!pendingSwipe_) pendingSwipe_ = StartSwipe(logic, frame);
    if (!pendingSwipe_ || frame < pendingSwipe_->frame) return {};
    return std::exchange(pendingSwipe_, {});
}

std::optional<MatchCommand> AutoPlayer::StartSwipe(const RVGameLogic& logic, int frame) {
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const Actor& self = *logic.actorMgr.GetHomeFieldActor();
    const bool isServing = logic.curState == GameState::READY && logic.gameData.isHomeCourtServe;
    const bool isComing =
        logic.IsPlaying() && self.IsOpponentHitting() && !shuttle.predictionPoints.IsEmpty();
    const bool isBlind = style_ == PlayStyle::Blind || style_ == PlayStyle::Steady;
    const bool isFlicking = style_ == PlayStyle::Flicks;
    const bool isRushing = style_ == PlayStyle::Rushes;
    const bool isRunner = style_ == PlayStyle::Runs || isRushing;
    if (frame < waitStart_ || (!isFlicking && !isServing && !isComing)) {
        waitStart_ = frame;
        plannedShot_ = ShotType::None;
        mark_ = SwipeMark::None;
    }
    if ((style_ == PlayStyle::Follows || style_ == PlayStyle::Lags) && isComing)
        return FollowMark(self, frame);
    if (frame - waitStart_ < PauseFrames(isServing)) return {};
    if (isFlicking) {
        plannedShot_ =
            plannedShot_ == ShotType::Stand_Smash ? ShotType::Drop_Far : ShotType::Stand_Smash;
        return Swipe(frame, plannedShot_, 90 + RandomError(5));
    }
    if (isServing) {
        MatchCommand swipe =
            Swipe(frame, ShotType::Drop_Far, (self.IsLeftServer() ? 80 : 100) + RandomError(5));
        if (isRunner) swipe.strength = 0.1f;
        return swipe;
    }

    if (isRunner && plannedShot_ == ShotType::None) {
        plannedShot_ = ShotType::Drop_Far;
        return MatchCommand{.frame = frame, .z = isRushing ? -2 : -3.2f};
    }
    if (!self.hitMgr.waitToHit.IsEmpty()) return {};
    if (isBlind || isRunner) {
        swipeTime_ = SwipeTimeType::Middle;
        MatchCommand swipe = Swipe(frame, isRushing ? ShotType::Stand_Smash : ShotType::Drop_Far,
                                   90 + RandomError(5));
        swipe.strength = 0.37f;  // a weak shot, so that the shuttle lands inside the court
        return swipe;
    }
    return SwipeInTime(logic, frame);
}

int AutoPlayer::PauseFrames(bool isServing) const {
    if (style_ == PlayStyle::Flicks) return FlickPauseFrames;
    if (isServing) return ServePauseFrames;
    if (style_ == PlayStyle::Blind) return BlindPauseFrames;
    if (style_ == PlayStyle::Steady) return SteadyPauseFrames;
    if (style_ == PlayStyle::Runs)
        return plannedShot_ == ShotType::None ? RunDelayFrames : RunFrames;
    if (style_ == PlayStyle::Rushes)
        return plannedShot_ == ShotType::None ? RushDelayFrames : RushFrames;
    return ReactionFrames;
}

std::optional<MatchCommand> AutoPlayer::SwipeInTime(const RVGameLogic& logic, int frame) {
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    if (plannedShot_ == ShotType::None) plannedShot_ = Choose(logic);
    // The swipe has to end when the shuttle is beside the player. For a smash, the shuttle must
    // already fall, but still be high.
    const Fix64 height = plannedShot_ == ShotType::Stand_Smash ? Fix64(2.7) : Fix64(1.1);
    const Fix64 seconds = Fix64(SwipeSeconds(swipeTime_)) + leadTime_;
    if (plannedShot_ == ShotType::Miss || !shuttle.BadmintonIsInField(true) ||
        (plannedShot_ == ShotType::Stand_Smash && shuttle.curVelocity.y > 0) ||
        shuttle.curPosition.y + shuttle.curVelocity.y * seconds > height)
        return {};
    // The match halves the angle between a swipe and the straight direction, so the swipe has to
    // point further to the side.
    const Fix64 offset = logic.actorMgr.GetHomeFieldActor()->props.position.x + aimOffset_;
    return Swipe(frame, std::exchange(plannedShot_, ShotType::None),
                 90 + offset * 12 + RandomError(10));
}

std::optional<MatchCommand> AutoPlayer::FollowMark(const Actor& self, int frame) {
    if (!self.hitMgr.waitToHit.IsEmpty()) return {};
    if (mark_ == SwipeMark::None) {
        mark_ = self.swipeTiming.Mark();
        if (mark_ == SwipeMark::None) return {};
        swipeTime_ = DrawSwipeTime(random_);
        // The time until the end of the swipe, in seconds.
        const Fix64 reaction = style_ == PlayStyle::Lags ? Fix64(0.45) + RandomError(Fix64(0.15))
                                                         : Fix64(0.35) + RandomError(Fix64(0.1));
        swipeStart_ = frame + static_cast<int>((reaction - Fix64(SwipeSeconds(swipeTime_))) *
                                               FramesPerSecond);
    }
    if (frame < swipeStart_) return {};
    const bool isSmash = std::exchange(mark_, SwipeMark::None) == SwipeMark::Down;
    return Swipe(frame, isSmash ? ShotType::Stand_Smash : ShotType::Drop_Far,
                 (isSmash ? self.swipeTiming.SmashAngle() : Fix64(90)) + RandomError(10));
}

ShotType AutoPlayer::Choose(const RVGameLogic& logic) {
    const PredictionPoints& points = logic.badmintonLogic.predictionPoints;
    swipeTime_ = DrawSwipeTime(random_);
    leadTime_ = RandomError(Fix64(0.08));
    aimOffset_ = 0;
    if (style_ == PlayStyle::Aims)
        aimOffset_ = logic.actorMgr.GetAwayFieldActor()->props.position.x > 0 ? 1 : -1;
    const Fix64 roll = Draw(0, 100);
    if (AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, points.fallPoint))
        return ShotType::Miss;
    if (style_ == PlayStyle::Drops) return ShotType::Drop_Near;
    if (style_ != PlayStyle::Varies) return ShotType::Drop_Far;
    // Some lessons end only after several smashes, although the shuttles fly low.
    if (!logic.IsWanted(ShotType::Drop_Far) && !logic.IsWanted(ShotType::Drop_Near))
        return ShotType::Stand_Smash;
    if (points.maxHeightPoint.y > 3 && roll < 60) return ShotType::Stand_Smash;
    return roll < 80 ? ShotType::Drop_Far : ShotType::Drop_Near;
}

MatchCommand AutoPlayer::Swipe(int frame, ShotType shot, Fix64 angle) {
    waitStart_ = frame;
    return {.frame = frame + static_cast<int>(SwipeSeconds(swipeTime_) * FramesPerSecond),
            .shotType = shot,
            .angle = static_cast<float>(angle),
            .strength = static_cast<float>(Draw(Fix64(0.3), Fix64(0.9))),
            .swipeTimeType = swipeTime_};
}
