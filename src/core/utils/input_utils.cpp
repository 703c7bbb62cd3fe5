/*
 * Counts the active input blocks in one shared state and enables the event system component only
 * while that count is 0.
 */
#include "core/utils/input_utils.h"

#include "core/utils/subscription_counter.h"
#include "engine/engine.h"

namespace {

struct InputState {
    engine::Ref<engine::Component> eventSystem;
    SubscriptionCounter blocks{[this](int count) {
        if (eventSystem) eventSystem->SetEnabled(count == 0);
    }};
};

InputState& CurrentInput() {
    return engine::Engine::Part<InputState>();
}

}  // namespace

engine::Subscription InputUtils::Block() {
    return CurrentInput().blocks.Add();
}

int InputUtils::InputBlock() {
    return CurrentInput().blocks.Count();
}

void InputUtils::Reset() {
    CurrentInput().blocks.Reset();
}

void InputUtils::SetEventSystem(engine::Component* eventSystem) {
    CurrentInput().eventSystem = eventSystem;
    // Blocks may already exist when the component is set, so the current count is applied at once
    // instead of at its next change.
    if (eventSystem) eventSystem->SetEnabled(InputBlock() == 0);
}
