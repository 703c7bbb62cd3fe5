// Ignores accidental double clicks on buttons that cost or delete something.
//
//   if (taps_.IsNew()) Shops().ReqBuyShopGood(shop, grid);
#pragma once

#include <utility>

#include "engine/tasks/clock.h"

class QuickTaps {
  public:
    bool IsNew() {
        constexpr double Apart = 0.4;  // seconds
        const double now = engine::Clock::UnscaledTime();
        return now - std::exchange(last_, now) >= Apart;
    }

  private:
    double last_ = -1;
};
