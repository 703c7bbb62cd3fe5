// A script of touches, as text:
//
//   1.5 tap 270 480
//   2.0 swipe 270 300 to 270 700 in 0.2
//   2.5 down 100 100                       recorded scripts use down, move and up
//   9.0 picture after.png                  saves a screenshot
//   9.5 end                                optional; otherwise the last action ends the run
//
// Times are seconds since the start, positions are pixels with y up. "#" starts a comment.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/math.h"

struct TouchAction {
    enum class Kind { Down, Move, Up, Picture, End };

    double time = 0;
    Kind kind = Kind::Down;
    engine::Vector2 position;
    std::string file;  // where to save the screenshot

    std::string ToString() const;
    // Performs the action. Returns false if the screenshot can't be saved.
    bool Do(int pointerId = 0) const;
};

struct TouchScript {
    std::vector<TouchAction> actions;  // sorted by time
    std::string error;                 // error message with the line number; empty on success
    int pointerId = 0;                 // the pointer that performs the actions

    static TouchScript Parse(std::string_view text);
    // Adds a straight swipe: a press, a movement in each frame, and a release.
    void AddSwipe(double time, engine::Vector2 from, engine::Vector2 to, double seconds);

    // Performs the actions up to this time. Returns false if one of them failed.
    bool DoUntil(double time);
    bool IsOver() const { return next == actions.size(); }

    std::size_t next = 0;  // index of the next action
};
