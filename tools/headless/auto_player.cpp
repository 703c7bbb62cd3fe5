/*
 * Plays the home side of a match by turning the state of the rally into move and swipe commands. A
 * swipe is decided at the frame where the finger would go down, then held back until the finger
 * would lift, and nothing new is decided in between. Decisions such as the planned shot or the
 * mark being followed last over several calls, so the calls must come frame by frame. The style
 * picks the general way of playing, and the habits then override single choices such as timing,
 * angle or strength.
 */
#include "headless/auto_player.h"

#include "match/ai/ai_states.h"
#include "match/ai/swipe_time.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int FramesPerSecond = 50;
constexpr int ServePauseFrames = 60, ReactionFrames = 12, BlindPauseFrames = 20,
              SteadyPauseFrames = 70, FlickPauseFrames = 20;
// Both numbers count from the start of the wait, not from each other: the run comes after 5 frames
// and the swipe after 20, not 25. The pair below works the same way.
constexpr int RunDelayFrames = 5, RunFrames = 20;
constexpr int RushDelayFrames = 25, RushFrames = 57;
constexpr int DegreesPerMetre = 12;  // how far a swipe must lean to fly one metre further aside
constexpr int ArrowAimError = 8, SmashAimError = 6;  // in degrees, of players who follow the marks

// How PlayStyle::Follows swipes, as measured in the game's window: the seconds from a mark until
// the swipe starts, and how far swipes towards the middle lean, which is a quarter too little.
constexpr Fix64 ArrowReaction{0.25f}, SmashReaction{0.13f};
constexpr int SeenDegreesPerMetre = 9;

// Returns whether the shuttle flies so high that players expect to smash it.
bool IsHigh(const RVGameLogic& logic) {
    // Tests the highest point of the predicted flight, not the current height, so the answer does
    // not depend on how far the shuttle has already fallen.
    return logic.badmintonLogic.predictionPoints.maxHeightPoint.y > 3;
}

}  // namespace

float AutoPlayer::SwipeSeconds(SwipeTimeType time) {
    return time == SwipeTimeType::Short ? 0.08f : time == SwipeTimeType::Middle ? 0.2f : 0.35f;
}

// The sum of three draws makes small errors likelier than large ones, but it can reach three times
// the typical value: RandomError(5) lies between -15 and 15.
Fix64 AutoPlayer::RandomError(Fix64 typical) {
    return Draw(-typical, typical) + Draw(-typical, typical) + Draw(-typical, typical);
}

// Commands without a swipe carry the current frame and pass straight through. A swipe carries a
// later frame, and its shot and angle stay as they were chosen at the start.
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
    // While there is nothing to do, waitStart_ moves along with the frame, so later frame -
    // waitStart_ tells how long the chance has lasted. Flicks skips this reset, because it needs
    // plannedShot_ to alternate its shots. A frame number below waitStart_ means that the count
    // has started again.
    if (frame < waitStart_ || (!isFlicking && !isServing && !isComing)) {
        waitStart_ = frame;
        plannedShot_ = ShotType::None;
        mark_ = SwipeMark::None;
    }
    // Drawn once per incoming shuttle. A new draw in each frame would make a miss almost certain
    // not to last.
    if (!isComing)
        misses_.reset();
    else if (habits_.missShare > 0 && !misses_)
        misses_ = Draw(0, 100) < habits_.missShare;
    // Comes before the test for a miss, so a player who is going to miss still runs to the
    // shuttle.
    if (const auto run = RunToLanding(logic, frame, isComing)) return run;
    if (misses_.value_or(false)) return {};
    // Skips the pause below, since FollowMark has its own reaction time.
    if (FollowsMarks() && isComing) return FollowMark(logic, frame);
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
        if (habits_.serveError != 0)
            swipe.angle += habits_.serveError * (Draw(0, 1) < Fix64::Half ? -1.0f : 1.0f);
        return swipe;
    }

    // Setting plannedShot_ also makes PauseFrames return the longer pause, which delays the swipe
    // until the run has had its time. It stays set while the shuttle is coming, so the player runs
    // only once.
    if (isRunner && plannedShot_ == ShotType::None) {
        plannedShot_ = ShotType::Drop_Far;
        return MatchCommand{.frame = frame, .z = isRushing ? -2 : -3.2f};
    }
    if (!self.hitMgr.waitToHit.IsEmpty()) return {};
    if (isBlind || isRunner) {
        swipeTime_ = habits_.swipeTime.value_or(SwipeTimeType::Middle);
        MatchCommand swipe = Swipe(frame, isRushing ? ShotType::Stand_Smash : ShotType::Drop_Far,
                                   90 + RandomError(5));
        // The usual shot is weak, so that the shuttle lands inside the court.
        swipe.strength = habits_.strength.value_or(0.37f);
        return swipe;
    }
    return SwipeInTime(logic, frame);
}

int AutoPlayer::PauseFrames(bool isServing) const {
    if (style_ == PlayStyle::Flicks) return FlickPauseFrames;
    if (isServing) return ServePauseFrames;
    if (style_ == PlayStyle::Blind) return BlindPauseFrames;
    if (style_ == PlayStyle::Steady)
        return SteadyPauseFrames + static_cast<int>(habits_.delay * FramesPerSecond);
    if (style_ == PlayStyle::Runs)
        return plannedShot_ == ShotType::None ? RunDelayFrames : RunFrames;
    if (style_ == PlayStyle::Rushes)
        return plannedShot_ == ShotType::None ? RushDelayFrames : RushFrames;
    return ReactionFrames;
}

std::optional<MatchCommand> AutoPlayer::RunToLanding(const RVGameLogic& logic, int frame,
                                                     bool isComing) {
    if (!isComing) hasRun_ = false;
    if (!habits_.runsToLanding || !isComing || hasRun_ || frame - waitStart_ < ReactionFrames)
        return {};
    // Stays set until no shuttle is coming, which limits the player to one run per shuttle.
    hasRun_ = true;
    const Fix64_3& landing = logic.badmintonLogic.predictionPoints.fallPoint;
    return MatchCommand{
        .frame = frame, .x = static_cast<float>(landing.x), .z = static_cast<float>(landing.z)};
}

std::optional<MatchCommand> AutoPlayer::SwipeInTime(const RVGameLogic& logic, int frame) {
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    // Even a style that ignores marks gets here if a smash habit makes it react to one.
    if (mark_ != SwipeMark::None || ReactToMarks(logic) != SwipeMark::None)
        return FollowMark(logic, frame);
    if (plannedShot_ == ShotType::None) plannedShot_ = Choose(logic);
    // The swipe has to end when the shuttle is beside the player. For a smash, the shuttle must
    // already fall, but still be high.
    const Fix64 height = plannedShot_ == ShotType::Stand_Smash ? Fix64(2.7) : Fix64(1.1);
    // Extends the current fall in a straight line to the end of the swipe. With a swipe of 0.2
    // seconds, no lead and a fall of 5 metres per second, a clear starts once the shuttle is down
    // to 2.1, because 2.1 - 1.0 = 1.1.
    const Fix64 seconds = Fix64(SwipeSeconds(swipeTime_)) + leadTime_;
    // A planned Miss is kept, so the player leaves this shuttle alone until StartSwipe resets the
    // plan.
    if (plannedShot_ == ShotType::Miss || !shuttle.BadmintonIsInField(true) ||
        (plannedShot_ == ShotType::Stand_Smash && shuttle.curVelocity.y > 0) ||
        shuttle.curPosition.y + shuttle.curVelocity.y * seconds > height)
        return {};
    // The match halves the angle between a swipe and the straight direction, so the swipe has to
    // point further to the side.
    const Fix64 offset = logic.actorMgr.GetHomeFieldActor()->props.position.x + aimOffset_;
    // 90 is straight ahead. A player at x = 2 without an aim offset swipes at 90 + 2 * 12 = 114.
    Fix64 angle = 90 + offset * DegreesPerMetre;
    if (plannedShot_ != ShotType::Stand_Smash) angle = ChooseAngle(logic, angle);
    return Swipe(frame, std::exchange(plannedShot_, ShotType::None), angle + RandomError(10));
}

// Changes no state, so SwipeInTime can use it as a test before FollowMark asks again and stores
// the mark.
SwipeMark AutoPlayer::ReactToMarks(const RVGameLogic& logic) const {
    const SwipeTiming& timing = logic.actorMgr.GetHomeFieldActor()->swipeTiming;
    const SwipeMark mark = timing.Mark();
    using enum Habits::Smash;
    if (habits_.smashes == TooEarly && !timing.willHitBadly && IsHigh(logic))
        return SwipeMark::Down;
    if (mark == SwipeMark::Down && habits_.smashes != Usual) {
        if (habits_.smashes == AsClear) return SwipeMark::Up;
        if (habits_.smashes != Never) return SwipeMark::Down;
        return FollowsMarks() && timing.IsTimeForClear() ? SwipeMark::Up : SwipeMark::None;
    }
    return FollowsMarks() ? mark : SwipeMark::None;
}

// Works in two phases: the first call that sees a mark stores it and fixes swipeStart_, and later
// calls wait for that frame. The mark is not read again in between.
std::optional<MatchCommand> AutoPlayer::FollowMark(const RVGameLogic& logic, int frame) {
    const Actor& self = *logic.actorMgr.GetHomeFieldActor();
    if (!self.hitMgr.waitToHit.IsEmpty()) return {};
    if (mark_ == SwipeMark::None) {
        mark_ = ReactToMarks(logic);
        if (mark_ == SwipeMark::None) return {};
        ChooseSwipeTime();
        // Other players swipe when the ring has nearly closed, but need this time to react.
        constexpr Fix64 ShortestPause{0.25f};
        // A ring with 0.57 seconds left gives a pause of 0.5, or 25 frames. With 0.3 left, the
        // minimum of 0.25 applies.
        Fix64 pause = Fix64::Max(self.swipeTiming.RingSeconds() - Fix64(0.07), ShortestPause);
        if (style_ == PlayStyle::Follows)
            pause = mark_ == SwipeMark::Down ? SmashReaction : ArrowReaction;
        pause += RandomError(Fix64(0.08));
        if (style_ == PlayStyle::Lags) pause = pause + Fix64(0.1) + RandomError(Fix64(0.1));
        // Replaces the pause of the style, including the extra of Lags, so it must come after
        // those lines. Only the delay is still added. If errors make a pause negative, the swipe
        // starts at once.
        if (habits_.reaction) pause = Fix64(*habits_.reaction) + RandomError(Fix64(0.05));
        swipeStart_ = frame + static_cast<int>((pause + Fix64(habits_.delay)) * FramesPerSecond);
    }
    if (frame < swipeStart_) return {};
    if (std::exchange(mark_, SwipeMark::None) == SwipeMark::Down)
        return Swipe(frame, ShotType::Stand_Smash,
                     self.swipeTiming.SmashAngle() + RandomError(SmashAimError));
    // Chosen in its own statement because the order in which C++ evaluates arguments is not fixed,
    // and the random draws need a fixed one.
    const ShotType shot = ChooseReturn(ShotType::Drop_Far);
    return Swipe(frame, shot, ChooseAngle(logic, 90) + RandomError(ArrowAimError));
}

ShotType AutoPlayer::Choose(const RVGameLogic& logic) {
    const PredictionPoints& points = logic.badmintonLogic.predictionPoints;
    ChooseSwipeTime();
    // The delay is subtracted here, because a shorter lead makes the swipe start later.
    leadTime_ = RandomError(Fix64(0.08)) - Fix64(habits_.delay);
    aimOffset_ = 0;
    if (style_ == PlayStyle::Aims)
        aimOffset_ = logic.actorMgr.GetAwayFieldActor()->props.position.x > 0 ? 1 : -1;
    const Fix64 roll = Draw(0, 100);
    if (AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, points.fallPoint))
        return ShotType::Miss;
    if (style_ == PlayStyle::Drops) return ChooseReturn(ShotType::Drop_Near);
    if (style_ != PlayStyle::Varies) return ChooseReturn(ShotType::Drop_Far);
    // Some lessons end only after several smashes, although the shuttles fly low.
    if (!logic.IsWanted(ShotType::Drop_Far) && !logic.IsWanted(ShotType::Drop_Near))
        return ShotType::Stand_Smash;
    // For a high shuttle, the single roll gives 60% smashes, 20% Drop_Far and 20% Drop_Near.
    // Otherwise it is 80% to 20%. A dropShare replaces only the split between the last two.
    if (habits_.smashes == Habits::Smash::Usual && IsHigh(logic) && roll < 60)
        return ShotType::Stand_Smash;
    return ChooseReturn(roll < 80 ? ShotType::Drop_Far : ShotType::Drop_Near);
}

ShotType AutoPlayer::ChooseReturn(ShotType usual) {
    if (!habits_.dropShare) return usual;
    return Draw(0, 100) < *habits_.dropShare ? ShotType::Drop_Near : ShotType::Drop_Far;
}

Fix64 AutoPlayer::ChooseAngle(const RVGameLogic& logic, Fix64 usual) const {
    const Fix64 x = logic.actorMgr.GetHomeFieldActor()->props.position.x;
    const bool isOpponentRight = logic.actorMgr.GetAwayFieldActor()->props.position.x > 0;
    using enum Habits::Aim;
    if (habits_.aim == Straight) return 90;
    if (habits_.aim == Middle)
        return 90 + x * (style_ == PlayStyle::Follows ? SeenDegreesPerMetre : DegreesPerMetre);
    // Leans the way that leads a player at positive x to the middle, so the shuttle goes away from
    // an opponent on that side.
    if (habits_.aim == Aside) return 90 + Fix64(habits_.asideDegrees) * (isOpponentRight ? 1 : -1);
    return usual;
}

void AutoPlayer::ChooseSwipeTime() {
    // Draws even if the habit then replaces the result, so that setting the habit does not shift
    // the random numbers that follow.
    swipeTime_ = DrawSwipeTime(random_);
    if (habits_.swipeTime) swipeTime_ = *habits_.swipeTime;
}

// Uses swipeTime_ as it stands, so a caller that wants a new one must choose it first. A swipe of
// 0.2 seconds started at frame 100 is due at frame 110. Setting waitStart_ begins the pause before
// the next swipe.
MatchCommand AutoPlayer::Swipe(int frame, ShotType shot, Fix64 angle) {
    waitStart_ = frame;
    const bool isLong = style_ == PlayStyle::Follows;  // also measured in the window
    const float strength =
        static_cast<float>(Draw(Fix64(isLong ? 0.45 : 0.3), Fix64(isLong ? 1 : 0.9)));
    return {.frame = frame + static_cast<int>(SwipeSeconds(swipeTime_) * FramesPerSecond),
            .shotType = shot,
            .angle = static_cast<float>(angle) - habits_.lean,
            .strength = habits_.strength.value_or(strength),
            .swipeTimeType = swipeTime_};
}
