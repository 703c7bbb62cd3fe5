// Simulates a human player: decides when to swipe and which shot to play. Like people, it reacts
// with a delay, and its timing and direction are slightly wrong. It has its own random numbers, so
// the same seed always leads to the same swipes.
#pragma once

#include <optional>

#include "headless/match_script.h"
#include "match/fix/fix64_random.h"
#include "match/rally/swipe_timing.h"

class Actor;
class RVGameLogic;

enum class PlayStyle {
    Blind,   // ignores the shuttle: plays a clear a moment after each hit of the opponent
    Steady,  // ignores the shuttle: plays a clear when a quick one of the opponent would arrive
    Flicks,  // ignores the shuttle: keeps swiping quickly, down and up in turn
    Runs,  // ignores the shuttle: runs to the net and plays a clear after each hit of the opponent
    Rushes,   // ignores the shuttle: runs to the net and smashes after each hit of the opponent
    Clears,   // watches the shuttle, but plays only clears, straight ahead
    Drops,    // watches the shuttle, but plays only drops, straight ahead
    Aims,     // plays only clears, to the side where the opponent is not
    Varies,   // plays clears and drops, and smashes high shuttles
    Follows,  // swipes up or down as the arrow at the shuttle says, as people do in the window
    Lags,     // the same, but only swipes when the ring at the shuttle has closed, or later
};

// Faults and advice that change how a player of some style plays. The defaults change nothing. All
// fields but `lean` and `serveError` only affect returns. Styles that ignore the shuttle only obey
// these two, `swipeTime` and `strength`, and PlayStyle::Steady also obeys `delay`.
struct Habits {
    enum class Aim { Usual, Straight, Middle, Aside };  // Aside: away from the opponent
    enum class Smash {
        Usual,
        Never,
        WhenLit,   // smashes whenever the smash ring lights up, and only then
        TooEarly,  // swipes down at each high shuttle, before the smash ring lights up
        AsClear,   // swipes up as soon as the smash ring lights up
    };

    // The seconds by which the player swipes later than usual, negative: earlier. Players who
    // follow the marks can't swipe before a mark appears.
    float delay = 0;
    // The seconds from a mark until the player starts to swipe. Empty: as the style says.
    std::optional<float> reaction;
    float lean = 0;  // degrees by which all swipes, also serves, lean to the right; negative: left
    float serveError = 0;     // degrees by which each serve leans too far to one side, at random
    int missShare = 0;        // the percentage of shuttles for which the player does not swipe
    Aim aim = Aim::Usual;     // of clears and drops
    float asideDegrees = 10;  // how far swipes with Aim::Aside lean from straight ahead
    Smash smashes = Smash::Usual;
    bool runsToLanding = false;  // taps where the shuttle will land, after each hit of the opponent
    std::optional<SwipeTimeType> swipeTime;  // Short: quick, flat shots; null: varies
    std::optional<float> strength;           // the length of all swipes, 0 to 1; null: varies
    std::optional<int> dropShare;  // the percentage of drops among clears and drops; null: as usual
};

class AutoPlayer {
  public:
    explicit AutoPlayer(int seed, PlayStyle style = PlayStyle::Varies, const Habits& habits = {})
        : random_(seed), style_(style), habits_(habits) {}

    // Returns a swipe in the logic frame in which it ends, otherwise nothing. Called in each frame.
    std::optional<MatchCommand> FinishSwipe(const RVGameLogic& logic, int frame);
    // Returns a swipe in the logic frame in which it starts, otherwise nothing. Programs that move
    // a pointer on the screen call this instead of FinishSwipe().
    std::optional<MatchCommand> StartSwipe(const RVGameLogic& logic, int frame);

    static float SwipeSeconds(SwipeTimeType time);

  private:
    // Returns how many logic frames the player waits before the next command.
    int PauseFrames(bool isServing) const;
    // Returns the command for Habits::runsToLanding, once for each hit of the opponent.
    std::optional<MatchCommand> RunToLanding(const RVGameLogic& logic, int frame, bool isComing);
    // Returns the swipe for the planned shot as soon as the shuttle is close enough.
    std::optional<MatchCommand> SwipeInTime(const RVGameLogic& logic, int frame);
    std::optional<MatchCommand> FollowMark(const RVGameLogic& logic, int frame);
    // Returns the direction in which the player wants to swipe because of a mark or the smash ring.
    SwipeMark ReactToMarks(const RVGameLogic& logic) const;
    ShotType Choose(const RVGameLogic& logic);
    // Returns a clear or a drop.
    ShotType ChooseReturn(ShotType usual);
    // Returns the angle of the swipe for a clear or a drop. `usual` is the angle for Aim::Usual.
    Fix64 ChooseAngle(const RVGameLogic& logic, Fix64 usual) const;
    void ChooseSwipeTime();
    bool FollowsMarks() const { return style_ == PlayStyle::Follows || style_ == PlayStyle::Lags; }
    MatchCommand Swipe(int frame, ShotType shot, Fix64 angle);
    Fix64 Draw(Fix64 min, Fix64 max) { return random_.NextInRange(min, max); }
    // Returns a random deviation, which can be negative. It is rarely larger than twice `typical`.
    Fix64 RandomError(Fix64 typical);

    Fix64Random random_;
    PlayStyle style_;
    Habits habits_;
    bool hasRun_ = false;         // the player has run to where this shuttle will land
    std::optional<bool> misses_;  // whether the player ignores this shuttle; empty: not decided yet
    // The logic frame from which the delay before the next swipe is counted.
    int waitStart_ = 0;
    ShotType plannedShot_ = ShotType::None;  // None: not chosen yet; Miss: plays no shot
    SwipeTimeType swipeTime_ = SwipeTimeType::Short;
    Fix64 leadTime_, aimOffset_;
    SwipeMark mark_ = SwipeMark::None;  // the mark to which the player is reacting
    int swipeStart_ = 0;                // the logic frame in which the swipe for this mark starts
    std::optional<MatchCommand> pendingSwipe_;  // a swipe that has started but not ended
};
