#include "sdk/account/heartbeat.h"

#include "engine/tasks/wait.h"

namespace sdk {

void Heartbeat::Start() {
    if (beating_) return;
    beating_ = std::make_unique<engine::CancellationSource>();
    engine::Forget(Beat(), "a heartbeat", beating_->GetLife());
}

engine::Task<> Heartbeat::Beat() const {
    co_await engine::Delay(static_cast<int>(first_ * 1000));
    for (;;) {
        beat_();
        co_await engine::Delay(static_cast<int>(every_ * 1000));
    }
}

}  // namespace sdk
