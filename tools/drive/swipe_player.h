// Plays a match through the UI: turns the commands of AutoPlayer into swipes on the screen.
#pragma once

#include "drive/touch_script.h"
#include "headless/auto_player.h"

class SwipePlayer {
  public:
    explicit SwipePlayer(int seed, const Habits& habits = {})
        : player_(seed, PlayStyle::Varies, habits) {}
    virtual ~SwipePlayer() = default;

    // To be called before each frame, with the time in seconds.
    virtual void Update(double time);

  protected:
    bool IsSwiping() const { return !swipe_.IsOver(); }

  private:
    // Taps or swipes as a story or a guide in the match asks for. Returns false if there is none.
    bool FollowGuide(double time);
    void Begin(const MatchCommand& command, double time);

    AutoPlayer player_;
    int frame_ = -1;         // last logic frame for which player_ has chosen a command
    int waitsForFrame_ = 0;  // logic frame in which the last swipe takes effect
    double nextTapAt_ = 0;   // earliest time for the next tap on a story or a guide
    bool triesSmash_ = true;
    TouchScript swipe_;
};
