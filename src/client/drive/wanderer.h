// A finger without a plan: taps whatever can be tapped, likes what it knows least, swipes now and
// then, plays the matches that this leads to, and notices when nothing goes on any more. For tests
// and tools.
//
//   Wanderer finger(seed);
//   while (...) { finger.Move(seconds); Step(seconds); }
//   finger.Stuck();   // what is wrong; empty as long as all is well
#pragma once

#include <map>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "client/drive/finger_player.h"
#include "client/drive/newcomer.h"
#include "engine/scene/scene_object.h"

class Wanderer {
  public:
    explicit Wanderer(unsigned seed);

    void Move(double seconds);
    std::string Stuck() const { return stuck_; }
    // After somebody has helped him out.
    void GoOn() {
        stuck_.clear();
        goesOnSince_ = matchSince_ = time_;
    }

    // How many different things it has tapped.
    int Known() const { return static_cast<int>(known_.size()); }
    // The last things that it tapped, newest last.
    const std::vector<std::string>& Steps() const { return steps_; }
    int Taps() const { return taps_; }
    int Matches() const { return matches_; }

  private:
    struct Place {
        engine::SceneObject* target;
        engine::Vector2 point;
    };

    int Draw(int below) { return std::uniform_int_distribution(0, below - 1)(chance_); }
    // What answers a finger on the screen, once each.
    std::vector<Place> Places();
    const Place& Choose(const std::vector<Place>& places);
    void Act();
    void Swipe(engine::Vector2 from);
    void Remember(std::string step);
    void Watch(bool hasPlaces);

    std::mt19937 chance_;
    Newcomer newcomer_;
    std::optional<FingerPlayer> player_;  // during a match
    FingerScript swipe_;
    double time_ = 0, nextTap_ = 0, goesOnSince_ = 0, matchSince_ = 0;
    std::vector<std::string> steps_;
    std::string stuck_;
    int taps_ = 0, matches_ = 0;
    std::map<std::string, int> known_;  // how often it tapped what
};
