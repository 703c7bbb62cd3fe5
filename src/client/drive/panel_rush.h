// Opens and closes panels without a reason, quicker than a finger could: finds what breaks when a
// panel comes, goes or is asked for something at the wrong moment. For tests and tools.
#pragma once

#include <random>

class PanelRush {
  public:
    explicit PanelRush(unsigned seed) : chance_(seed) {}

    void Move(double seconds);

  private:
    std::mt19937 chance_;
    double time_ = 0, next_ = 0;
};
