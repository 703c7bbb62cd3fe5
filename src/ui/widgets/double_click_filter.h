// Ignores accidental double clicks on buttons that cost or delete something.
//
//   if (clicks_.Accept()) Shops().ReqBuyShopGood(shop, grid);
#pragma once

#include <utility>

#include "engine/tasks/clock.h"

class DoubleClickFilter {
  public:
    bool Accept() {
        constexpr double MinInterval = 0.4;  // seconds
        const double now = engine::Clock::UnscaledTime();
        return now - std::exchange(last_, now) >= MinInterval;
    }

  private:
    double last_ = -1;
};
