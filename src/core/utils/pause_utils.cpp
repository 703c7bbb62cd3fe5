/*
 * Keeps one shared counter of pauses and stops game time while the count is above 0.
 */
#include "core/utils/pause_utils.h"

#include "core/utils/subscription_counter.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"

namespace {

struct Pauses {
    // Runs at every change of the count; ending the last pause sets the scale to 1, whatever it
    // was before.
    SubscriptionCounter counter{
        [](int count) { engine::Clock::SetTimeScale(count > 0 ? 0.0f : 1.0f); }};
};

SubscriptionCounter& Counter() {
    return engine::Engine::Part<Pauses>().counter;
}

}  // namespace

PauseUtils::Pause PauseUtils::PauseMatchAndTime() {
    return Counter().Add();
}

int PauseUtils::PauseCount() {
    return Counter().Count();
}

void PauseUtils::Reset() {
    Counter().Reset();
}
