// What a finger does, and when, as text that people can read and write:
//
//   1.5 tap 270 480
//   2.0 swipe 270 300 to 270 700 in 0.2
//   2.5 down 100 100                       recorded: down, move and up
//   9.0 picture after.png
//   9.5 end                                without it the last action ends the run
//
// Times are seconds since the start, places are pixels with y up. "#" starts a comment.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/math.h"

struct FingerAction {
    enum class Kind { Down, Move, Up, Picture, End };

    double time = 0;
    Kind kind = Kind::Down;
    engine::Vector2 position;
    std::string file;  // of a picture

    std::string ToString() const;
    // Moves the finger, or saves the picture. False when that failed.
    bool Do() const;
};

struct FingerScript {
    std::vector<FingerAction> actions;  // in the order of their times
    std::string error;                  // names the line; empty when all is well

    static FingerScript Parse(std::string_view text);
    // A finger that goes straight from one place to another.
    void AddSwipe(double time, engine::Vector2 from, engine::Vector2 to, double seconds);

    // Does what is due by then. False when a part of it failed.
    bool DoUntil(double time);
    bool IsOver() const { return next == actions.size(); }

    std::size_t next = 0;  // the first that is still to be done
};
