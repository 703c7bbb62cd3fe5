// Simulated players that swipe like people: they react late, and miss the right moment and
// direction a little. They have their own random numbers, so the same seed always plays in the same
// way.
#pragma once

#include <optional>

#include "match/fix/fix64_random.h"
#include "match/headless/match_script.h"

class RVGameLogic;

enum class PlayStyle {
    Blind,   // plays a clear after each hit of the opponent, without watching the shuttle
    Flicks,  // quickly swipes down and up in turn
    Runs,    // runs to the net after each hit of the opponent and plays a clear there, blindly
    Clears,  // waits for the shuttle and plays only clears, straight ahead
    Drops,   // the same with drops
    Aims,    // plays clears to the side where the opponent is not
    Varies,  // also plays drops, and smashes high shuttles
};

class AutoPlayer {
  public:
    explicit AutoPlayer(int seed, PlayStyle style = PlayStyle::Varies)
        : random_(seed), style_(style) {}

    // Returns the swipe that ends by this logic frame, if any.
    std::optional<MatchCommand> FinishSwipe(const RVGameLogic& logic, int frame);
    // Returns the swipe that starts in this logic frame, if any, for callers that move a pointer
    // themselves.
    std::optional<MatchCommand> StartSwipe(const RVGameLogic& logic, int frame);

    static float SwipeSeconds(SwipeTimeType time);

  private:
    ShotType Choose(const RVGameLogic& logic);
    MatchCommand Swipe(int frame, ShotType shot, Fix64 angle);
    Fix64 Draw(Fix64 min, Fix64 max) { return random_.NextInRange(min, max); }
    // Returns a random deviation, which is seldom more than twice the typical one.
    Fix64 RandomError(Fix64 typical);

    Fix64Random random_;
    PlayStyle style_;
    int waitStart_ = 0;                      // the last frame without anything to do
    ShotType plannedShot_ = ShotType::None;  // for the shuttle that is coming
    SwipeTimeType swipeTime_ = SwipeTimeType::Short;
    Fix64 leadTime_, aimOffset_;
    std::optional<MatchCommand> pendingSwipe_;  // waits for its frame
};
