// Simulated players that swipe like people: they react late, and miss the right moment and
// direction a little. They have their own random numbers, so the same seed always plays in the same
// way.
#pragma once

#include <optional>

#include "match/fix/fix64_random.h"
#include "match/headless/match_script.h"

class RVGameLogic;

enum class Skill {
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
    explicit AutoPlayer(int seed, Skill skill = Skill::Varies) : random_(seed), skill_(skill) {}

    // Returns the swipe that ends by this logic frame, if any.
    std::optional<MatchCommand> Think(const RVGameLogic& logic, int frame);
    // Returns the swipe that starts in this logic frame, if any, for callers that move a pointer
    // themselves.
    std::optional<MatchCommand> Begin(const RVGameLogic& logic, int frame);

    static float SecondsOf(SwipeTimeType time);

  private:
    ShotType Choose(const RVGameLogic& logic);
    MatchCommand Swipe(int frame, ShotType shot, Fix64 angle);
    Fix64 Draw(Fix64 least, Fix64 most) { return random_.NextInRange(least, most); }
    // Returns a random deviation, which is seldom more than twice the usual one.
    Fix64 Error(Fix64 usual);

    Fix64Random random_;
    Skill skill_;
    int since_ = 0;                        // the last frame without anything to do
    ShotType intention_ = ShotType::None;  // for the shuttle that is coming
    SwipeTimeType time_ = SwipeTimeType::Short;
    Fix64 early_, side_;
    std::optional<MatchCommand> swipe_;  // waits for its frame
};
