// Calls a function at regular intervals of game time, for example to report to the account service
// that the player is still playing:
//
//   Heartbeat heartbeat_{0.5, 120, [this] { SendHeartbeat(); }};
//   heartbeat_.Start();
#pragma once

#include <functional>
#include <memory>

#include "engine/tasks/task.h"

namespace sdk {

class Heartbeat {
  public:
    // `firstDelay` is the time before the first call, `interval` the time between two calls, both
    // in seconds.
    Heartbeat(double firstDelay, double interval, std::function<void()> onBeat)
        : firstDelay_(firstDelay), interval_(interval), onBeat_(std::move(onBeat)) {}

    void Start();  // does nothing if already started
    void Stop() { running_.reset(); }
    // Returns a life that ends with the next Stop(). The function can use it for its requests, so
    // that their responses are ignored after that.
    engine::Life RunLife() const { return running_->GetLife(); }

  private:
    engine::Task<> Run() const;

    double firstDelay_, interval_;
    std::function<void()> onBeat_;
    std::unique_ptr<engine::CancellationSource> running_;
};

}  // namespace sdk
