// Players who act as a person's finger does: they see late, and swipe neither quite when nor quite
// where they mean to. Chance comes from a generator of their own, so that a seed always plays
// alike.
#pragma once

#include <optional>

#include "match/fix/fix64_random.h"
#include "match/headless/match_script.h"

class RVGameLogic;

enum class Skill {
    Blind,   // up as soon as the opponent has hit, without looking where the shuttle is
    Flicks,  // quickly down and up in turn, again and again
    Clears,  // waits for the shuttle and plays nothing but clears, straight up
    Drops,   // the same with drops
    Aims,    // plays clears to where the opponent is not
    Varies,  // also drops, and smashes what is high once its ring is there
};

class AutoPlayer {
  public:
    explicit AutoPlayer(int seed, Skill skill = Skill::Varies) : random_(seed), skill_(skill) {}

    // What it has swiped by this logic frame, if anything.
    std::optional<MatchCommand> Think(const RVGameLogic& logic, int frame);
    // What it begins to swipe, for those who move a finger themselves.
    std::optional<MatchCommand> Begin(const RVGameLogic& logic, int frame);

    static float SecondsOf(SwipeTimeType time);

  private:
    ShotType Choose(const RVGameLogic& logic);
    MatchCommand Swipe(int frame, ShotType shot, Fix64 angle);
    Fix64 Draw(Fix64 least, Fix64 most) { return random_.NextInRange(least, most); }
    // Seldom more than twice as much.
    Fix64 Error(Fix64 usual);

    Fix64Random random_;
    Skill skill_;
    int since_ = 0;                        // when it had last nothing to do
    ShotType intention_ = ShotType::None;  // for the shuttle that comes
    SwipeTimeType time_ = SwipeTimeType::Short;
    Fix64 early_, side_;
    std::optional<MatchCommand> swipe_;  // until its frame comes
};
