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

InputState& State() {
    return engine::Engine::Part<InputState>();
}

}  // namespace

engine::Subscription InputUtils::Block() {
    return State().blocks.Add();
}

int InputUtils::InputBlock() {
    return State().blocks.Count();
}

void InputUtils::Reset() {
    State().blocks.Reset();
}

void InputUtils::SetEventSystem(engine::Component* eventSystem) {
    State().eventSystem = eventSystem;
    if (eventSystem) eventSystem->SetEnabled(InputBlock() == 0);
}
