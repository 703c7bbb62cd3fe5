// While it exists, the time of the local server follows the game's. Otherwise, it would depend on
// how fast frames run.
#pragma once

#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"
#include "local_server/server_clock.h"

class SharedClock {
  public:
    SharedClock() { Update(); }
    ~SharedClock() { server::SetMachineTime(0); }

  private:
    static void Update() { server::SetMachineTime(engine::Clock::UtcMilliseconds() / 1000); }

    engine::Subscription update_ = engine::During(engine::Phase::Input).Add(Update);
};
