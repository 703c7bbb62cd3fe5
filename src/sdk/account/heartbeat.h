// Calls a function at regular intervals of game time, for example to report an active player.
//
//   Heartbeat heartbeat_{0.5, 120, [this] { Ask(); }};
//   heartbeat_.Start();
#pragma once

#include <functional>
#include <memory>

#include "engine/tasks/task.h"

namespace sdk {

class Heartbeat {
  public:
    // `first`: seconds before the first call. `every`: seconds between two calls.
    Heartbeat(double first, double every, std::function<void()> beat)
        : first_(first), every_(every), beat_(std::move(beat)) {}

    void Start();  // does nothing if already started
    void Stop() { beating_.reset(); }
    bool IsBeating() const { return beating_ != nullptr; }

  private:
    engine::Task<> Beat() const;

    double first_, every_;
    std::function<void()> beat_;
    std::unique_ptr<engine::CancellationSource> beating_;
};

}  // namespace sdk
