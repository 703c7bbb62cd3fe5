// Plays a match as a person does: with a finger on the screen. What it wants comes from the
// built-in player; here that becomes swipes, which have to find their way through the UI.
#pragma once

#include "client/drive/finger_script.h"
#include "match/headless/auto_player.h"

class FingerPlayer {
  public:
    explicit FingerPlayer(int seed) : player_(seed) {}

    // Before each frame: moves the finger as far as it has to be by then.
    void Move(double time);

  private:
    // What a story or a guide over the match waits for. False when there is none.
    bool DoAsTold(double time);
    void Begin(const MatchCommand& command, double time);

    AutoPlayer player_;
    int frame_ = -1;     // logic frame of the last thought
    int heardBy_ = 0;    // by then the match has taken the last swipe
    double readBy_ = 0;  // by then it has read what is said
    bool triesSmash_ = true;
    FingerScript gesture_;
};
