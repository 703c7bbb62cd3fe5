#include "sdk/account/heartbeat.h"

#include "engine/tasks/wait.h"

namespace sdk {

void Heartbeat::Start() {
    if (running_) return;
    running_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(Run(), "a heartbeat", running_->GetLife());
}

engine::Task<> Heartbeat::Run() const {
    co_await engine::Delay(static_cast<int>(firstDelay_ * 1000));
    for (;;) {
        onBeat_();
        co_await engine::Delay(static_cast<int>(interval_ * 1000));
    }
}

}  // namespace sdk
