// Calls once in every interval of real time while it runs, rounded up to frames.
#pragma once

#include <optional>

#include "engine/tasks/task.h"

namespace Trelmo {

class AsyncTimer {
  public:
    // Without reset it calls once for each start, and counts as enabled until it is stopped.
    AsyncTimer(double intervalInMilliseconds, bool autoReset);

    double Interval() const { return interval_; }
    void SetInterval(double milliseconds);  // from the next period on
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
