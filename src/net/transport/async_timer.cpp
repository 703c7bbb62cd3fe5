#include "net/transport/async_timer.h"

#include <stdexcept>

#include "engine/tasks/wait.h"

namespace Trelmo {

AsyncTimer::AsyncTimer(double intervalInMilliseconds, bool autoReset) : AutoReset(autoReset) {
    SetInterval(intervalInMilliseconds);
}

void AsyncTimer::SetInterval(double milliseconds) {
    if (!(milliseconds > 0)) throw std::out_of_range("Interval must be greater than zero.");
    interval_ = static_cast<float>(milliseconds);
}

void AsyncTimer::Start() {
    if (Enabled()) return;
    const engine::Life run = run_.emplace().GetLife();
    engine::Detach(Run(run), "AsyncTimer", run);
}

// The loop checks `run` before it uses this object, because a listener may have destroyed the
// timer.
engine::Task<> AsyncTimer::Run(engine::Life run) {
    do {
        co_await engine::Delay(static_cast<int>(interval_), engine::TimeKind::Unscaled);
        Elapsed.Call();
    } while (!run.Ended() && AutoReset);
}

}  // namespace Trelmo
