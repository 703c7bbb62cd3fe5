// Calls its listeners after each interval of unscaled time, rounded up to whole frames.
#pragma once

#include <optional>

#include "engine/tasks/task.h"

namespace Trelmo {

class AsyncTimer {
  public:
    // Without autoReset, it calls once per start, but remains enabled until it is stopped.
    AsyncTimer(double intervalInMilliseconds, bool autoReset);

    double Interval() const { return interval_; }
    void SetInterval(double milliseconds);  // from the next interval on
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
