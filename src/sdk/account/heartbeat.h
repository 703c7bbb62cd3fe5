// Says again and again that the player is still there, in time of the game.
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
    // The seconds before the first beat, and between two.
    Heartbeat(double first, double every, std::function<void()> beat)
        : first_(first), every_(every), beat_(std::move(beat)) {}

    void Start();  // nothing if it beats already
    void Stop() { beating_.reset(); }
    bool IsBeating() const { return beating_ != nullptr; }

  private:
    engine::Task<> Beat() const;

    double first_, every_;
    std::function<void()> beat_;
    std::unique_ptr<engine::CancellationSource> beating_;
};

}  // namespace sdk
