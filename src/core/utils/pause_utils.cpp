#include "core/utils/pause_utils.h"

#include "core/utils/subscription_counter.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"

namespace {

struct Pauses {
    SubscriptionCounter match{[](int) {}};
    SubscriptionCounter time{
        [](int count) { engine::Clock::SetTimeScale(count > 0 ? 0.0f : 1.0f); }};
};

Pauses& State() {
    return engine::Engine::Part<Pauses>();
}

}  // namespace

PauseUtils::Pause PauseUtils::PauseMatchAndTime() {
    return {State().match.Add(), State().time.Add()};
}

int PauseUtils::PauseCount() {
    return State().match.Count();
}

int PauseUtils::RealtimePauseCount() {
    return State().time.Count();
}

void PauseUtils::Reset() {
    State().match.Reset();
    State().time.Reset();
}
