// Plays a match like SwipePlayer, but with clumsy hands: between its shots, and sometimes during
// them with a second pointer, it taps the court everywhere, holds the pointer down, draws circles
// and swipes without a pause.
#pragma once

#include <optional>
#include <random>

#include "drive/swipe_player.h"

class ClumsyPlayer : public SwipePlayer {
  public:
    explicit ClumsyPlayer(int seed) : SwipePlayer(seed), random_(static_cast<unsigned>(seed)) {}

    void Update(double time) override;

  private:
    float Draw(float min, float max) {
        return std::uniform_real_distribution<float>(min, max)(random_);
    }
    // Returns a point on the screen that shows a random place on the floor: on both sides of the
    // net, and also outside the lines.
    engine::Vector2 DrawPlace();
    void StartGesture(double time);
    void AddCircle(double time, engine::Vector2 start);

    std::mt19937 random_;
    TouchScript gesture_;
    double nextGestureAt_ = 0;
    std::optional<double> startedAt_;  // time of the first update
};
