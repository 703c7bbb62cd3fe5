// Calls its listeners after each interval of real time, even while the game is paused. The calls
// take place in the first frame after the end of the interval.
#pragma once

#include <optional>

#include "engine/tasks/task.h"

namespace Trelmo {

class AsyncTimer {
  public:
    // Without autoReset, the timer calls its listeners only once. To start it again, call Stop()
    // first.
    AsyncTimer(double intervalInMilliseconds, bool autoReset);

    double Interval() const { return interval_; }
    void SetInterval(double milliseconds);  // only affects the following intervals
    bool Enabled() const { return run_.has_value(); }

    void Start();
    void Stop() { run_.reset(); }

    bool AutoReset;
    engine::Signal<> Elapsed;

  private:
    engine::Task<> Run(engine::Life run);

    float interval_ = 0;
    std::optional<engine::CancellationSource> run_;
};

}  // namespace Trelmo
