// Taps anything that can be tapped, mostly what it has tapped least, and swipes now and then. Plays
// the matches that this leads to. Detects when the game does not react any more. For tests and
// tools.
//
//   MonkeyTester tester(seed);
//   while (...) { tester.Update(seconds); Step(seconds); }
//   tester.StuckReason();   // why the game does not react any more; empty while it does
#pragma once

#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "drive/first_login.h"
#include "drive/swipe_player.h"
#include "engine/scene/scene_object.h"

class MonkeyTester {
  public:
    explicit MonkeyTester(unsigned seed);

    void Update(double seconds);
    std::string StuckReason() const { return stuck_; }
    // Clears StuckReason(), after the caller has made the game react again.
    void ClearStuck() {
        stuck_.clear();
        lastReaction_ = matchStart_ = time_;
    }

    // Returns the number of different nodes that it has tapped.
    int TappedNodes() const { return static_cast<int>(tapCounts_.size()); }
    // Returns the paths of the last nodes that it tapped, newest last.
    const std::vector<std::string>& LastTaps() const { return lastTaps_; }
    int Taps() const { return taps_; }
    int Matches() const { return matches_; }

  private:
    struct Target {
        engine::SceneObject* node;
        engine::Vector2 point;
    };

    int Draw(int end) { return std::uniform_int_distribution(0, end - 1)(random_); }
    // Returns the nodes on the screen that can be tapped, each once.
    std::vector<Target> FindTargets();
    const Target& Choose(const std::vector<Target>& targets);
    void TapSomething();
    void Swipe(engine::Vector2 from);
    void AddTap(std::string path);
    void CheckProgress(bool hasTargets);

    std::mt19937 random_;
    FirstLogin firstLogin_;
    std::unique_ptr<SwipePlayer> player_;  // null if no match is running
    TouchScript swipe_;
    double time_ = 0, nextTap_ = 0, lastReaction_ = 0, matchStart_ = 0;
    std::vector<std::string> lastTaps_;
    std::string stuck_;
    int taps_ = 0, matches_ = 0;
    std::map<std::string, int> tapCounts_;  // path of a node -> number of taps
};
