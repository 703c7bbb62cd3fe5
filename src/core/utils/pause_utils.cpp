#include "core/utils/pause_utils.h"

#include <utility>

#include "engine/tasks/clock.h"

PauseUtils::Hold& PauseUtils::Hold::operator=(Hold&& other) noexcept {
    std::swap(round_, other.round_);
    std::swap(pause_, other.pause_);
    std::swap(realtime_, other.realtime_);
    return *this;
}

PauseUtils::Hold::~Hold() {
    if (!round_ || round_ != PauseUtils::round_) return;
    pauseCount_ -= pause_;
    if (realtime_) SetRealtimePauseCount(realtimePauseCount_ - realtime_);
}

PauseUtils::Hold PauseUtils::Take(int pause, int realtime) {
    Hold hold;
    hold.round_ = round_;
    hold.pause_ = pause;
    hold.realtime_ = realtime;
    pauseCount_ += pause;
    if (realtime) SetRealtimePauseCount(realtimePauseCount_ + realtime);
    return hold;
}

PauseUtils::Hold PauseUtils::PauseMatch() {
    return Take(1, 0);
}

PauseUtils::Hold PauseUtils::PauseMatchAndTime() {
    return Take(1, 1);
}

void PauseUtils::SetRealtimePauseCount(int count) {
    realtimePauseCount_ = count;
    engine::Clock::SetTimeScale(count >= 1 ? 0.0f : 1.0f);
}

void PauseUtils::Reset() {
    round_ = std::make_shared<int>();
    pauseCount_ = 0;
    SetRealtimePauseCount(0);
}
