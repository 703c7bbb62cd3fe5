// Opens and closes random panels, faster than a player could. This finds errors of panels that
// open, close or are called at the wrong moment. For tests and tools.
#pragma once

#include <random>

class PanelFuzzer {
  public:
    explicit PanelFuzzer(unsigned seed) : random_(seed) {}

    void Update(double seconds);

  private:
    std::mt19937 random_;
    double time_ = 0, next_ = 0;
};
