// Finds leaps while a match is played automatically: during a rally, the view, the players, their
// feet and the shuttle must not suddenly be somewhere else. For tools and tests.
//
//   MotionMonitor monitor;
//   ...                 // matches are played
//   monitor.Faults();   // what has leapt, and when
#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/window_event.h"
#include "engine/scene/math.h"
#include "engine/tasks/life.h"

class ActorView;
class RVGameView;

class MotionMonitor {
  public:
    struct Fault {
        std::string what;  // such as "the shuttle"
        std::string text;  // the size of the leap, the time, and the touches before it
    };

    MotionMonitor();

    // Returns the faults. Of several leaps of the same object, only the first one is listed.
    const std::vector<Fault>& Faults() const { return faults_; }

  private:
    // A position, direction or angle in one frame, and how fast it may change.
    struct Sample {
        engine::Vector3 value;
        float speed = 0;              // the highest allowed speed, in units per second
        std::string_view unit = "m";  // of `value`
    };

    void Check();
    void AddView();
    void AddShuttle(const RVGameView& view);
    void AddPlayer(const ActorView& player);
    void Compare(const std::string& name, const Sample& before, const Sample& now);
    void OnInput(const engine::WindowEvent& event);

    std::map<std::string, Sample> before_, now_;  // the last frame and the current one
    std::deque<std::string> touches_;             // the last touches, newest last
    std::vector<Fault> faults_;
    engine::Owner owner_;
};
