/*
 * Plays the home side by producing the same commands as a person's swipes. Think() is called with
 * each frame and holds at most one swipe, which Begin() creates when it starts and Think() hands
 * out when it ends. Begin() waits for a reaction time counted from since_, lets Choose() plan one
 * shot for the incoming shuttle and keeps it in intention_ until the moment to swipe has come.
 * Swipe() restarts the wait.
 */
#include "match/headless/auto_player.h"

#include "match/ai/ai_states.h"
#include "match/ai/swipe_time.h"
#include "match/rally/game_logic.h"

namespace {

// At 50 frames per second, 12 frames are a reaction time of 0.24 seconds and 60 frames a pause of
// 1.2 seconds.
constexpr int FramesPerSecond = 50;
constexpr int FramesBeforeServe = 60, FramesToSee = 12, FramesOfBlind = 20, FramesOfFlick = 20;
constexpr int FramesBeforeRun = 5, FramesOfRun = 20;

}  // namespace

float AutoPlayer::SecondsOf(SwipeTimeType time) {
    return time == SwipeTimeType::Short ? 0.08f : time == SwipeTimeType::Middle ? 0.2f : 0.35f;
}

// The sum of three draws gathers around 0, unlike a single one. With 5 it can reach 15 in both
// directions, but seldom does.
Fix64 AutoPlayer::Error(Fix64 usual) {
    return Draw(-usual, usual) + Draw(-usual, usual) + Draw(-usual, usual);
}

std::optional<MatchCommand> AutoPlayer::Think(const RVGameLogic& logic, int frame) {
    if (!swipe_) swipe_ = Begin(logic, frame);
    // A command whose frame is the current one, such as a run, is returned in the same call.
    if (!swipe_ || frame < swipe_->frame) return {};
    return std::exchange(swipe_, {});
}

std::optional<MatchCommand> AutoPlayer::Begin(const RVGameLogic& logic, int frame) {
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const Actor& me = *logic.actorMgr.GetHomeFieldActor();
    const bool serves = logic.curState == GameState::READY && logic.gameData.isHomeCourtServe;
    const bool isComing =
        logic.IsPlaying() && me.IsOpponentHitting() && !shuttle.predictionPoints.IsEmpty();
    const bool isBlind = skill_ == Skill::Blind, flicks = skill_ == Skill::Flicks;
    const bool runs = skill_ == Skill::Runs;
    // While there is nothing to do, since_ moves along, so the wait below begins when the shuttle
    // starts to come or the serve is due. The first condition catches a frame counter that has
    // started again from a lower number.
    if (frame < since_ || (!flicks && !serves && !isComing)) {
        since_ = frame;
        intention_ = ShotType::None;
    }
    // Both delays of a runner count from the same start, because the run does not reset since_: it
    // runs after 5 frames and swipes after 20, which is 15 frames later.
    if (frame - since_ < (flicks    ? FramesOfFlick
                          : serves  ? FramesBeforeServe
                          : isBlind ? FramesOfBlind
                          : runs    ? (intention_ == ShotType::None ? FramesBeforeRun : FramesOfRun)
                                    : FramesToSee))
        return {};
    if (flicks) {
        intention_ =
            intention_ == ShotType::Stand_Smash ? ShotType::Drop_Far : ShotType::Stand_Smash;
        return Swipe(frame, intention_, 90 + Error(5));
    }
    if (serves) {
        MatchCommand swipe =
            Swipe(frame, ShotType::Drop_Far, (me.IsLeftServer() ? 80 : 100) + Error(5));
        if (runs) swipe.strength = 0.1f;
        return swipe;
    }

    if (runs && intention_ == ShotType::None) {
        // Marks the run as done, so that the next calls wait for the swipe instead of running
        // again.
        intention_ = ShotType::Drop_Far;
        return MatchCommand{.frame = frame, .z = -3.2f};
    }
    if (!me.hitMgr.waitToHit.IsEmpty()) return {};
    if (isBlind || runs) {
        time_ = SwipeTimeType::Middle;
        MatchCommand swipe = Swipe(frame, ShotType::Drop_Far, 90 + Error(5));
        swipe.strength = 0.37f;  // so short that the shuttle does not land outside
        return swipe;
    }
    // Chosen once for each plan and not in each frame, since Choose() draws new errors every time.
    if (intention_ == ShotType::None) intention_ = Choose(logic);
    // The swipe ends when the shuttle is beside the player, or still high for a smash.
    const Fix64 height = intention_ == ShotType::Stand_Smash ? Fix64(2.7) : Fix64(1.1);
    // A positive early_ looks further ahead, so the swipe starts too soon; a negative one delays
    // it. For a clear with a swipe of 0.2 seconds and a shuttle falling at 4 m/s, a height of 2.1
    // m predicts 1.3 and waits, while 1.8 m predicts 1.0 and swipes.
    const Fix64 seconds = Fix64(SecondsOf(time_)) + early_;
    if (intention_ == ShotType::Miss || !shuttle.BadmintonIsInField(true) ||
        shuttle.curPosition.y + shuttle.curVelocity.y * seconds > height)
        return {};
    // The match halves the angle between a swipe and the straight direction.
    const Fix64 aside = me.props.position.x + side_;
    // Angles above 90 point towards -x, so a player at x = 1 swipes at about 102 and the shot goes
    // back towards the middle. A side_ of 1 shifts it further that way, away from an opponent at x
    // > 0.
    return Swipe(frame, std::exchange(intention_, ShotType::None), 90 + aside * 12 + Error(10));
}

// Makes its draws before it looks at the skill or the shuttle, so each call uses the same sequence
// whatever shot results.
ShotType AutoPlayer::Choose(const RVGameLogic& logic) {
    const PredictionPoints& points = logic.badmintonLogic.predictionPoints;
    time_ = DrawSwipeTime(random_);
    early_ = Error(Fix64(0.08));
    side_ = 0;
    if (skill_ == Skill::Aims)
        side_ = logic.actorMgr.GetAwayFieldActor()->props.position.x > 0 ? 1 : -1;
    const Fix64 mood = Draw(0, 100);
    if (AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, points.fallPoint))
        return ShotType::Miss;
    if (skill_ == Skill::Drops) return ShotType::Drop_Near;
    if (skill_ != Skill::Varies) return ShotType::Drop_Far;
    // For a high shuttle, mood gives about 60% smashes, 20% clears and 20% drops; otherwise it is
    // 80% clears and 20% drops.
    if (logic.badmintonLogic.curPosition.y > Fix64(2.7) && points.maxHeightPoint.y > 3 && mood < 60)
        return ShotType::Stand_Smash;
    return mood < 80 ? ShotType::Drop_Far : ShotType::Drop_Near;
}

MatchCommand AutoPlayer::Swipe(int frame, ShotType shot, Fix64 angle) {
    since_ = frame;
    // The command carries the frame in which the swipe ends. Fractions are cut off: 0.35 seconds
    // are 17.5 frames and become 17.
    return {.frame = frame + static_cast<int>(SecondsOf(time_) * FramesPerSecond),
            .shotType = shot,
            .angle = static_cast<float>(angle),
            .strength = static_cast<float>(Draw(Fix64(0.3), Fix64(0.9))),
            .swipeTimeType = time_};
}
