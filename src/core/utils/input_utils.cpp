#include "core/utils/input_utils.h"

#include "core/utils/holds.h"
#include "engine/engine.h"

namespace {

struct Blocks {
    engine::Ref<engine::Component> eventSystem;
    Holds holds{[this](int count) {
        if (eventSystem) eventSystem->SetEnabled(count == 0);
    }};
};

Blocks& Now() {
    return engine::Engine::Part<Blocks>();
}

}  // namespace

engine::Subscription InputUtils::Block() {
    return Now().holds.Take();
}

int InputUtils::InputBlock() {
    return Now().holds.Count();
}

void InputUtils::Reset() {
    Now().holds.Reset();
}

void InputUtils::SetEventSystem(engine::Component* eventSystem) {
    Now().eventSystem = eventSystem;
    if (eventSystem) eventSystem->SetEnabled(InputBlock() == 0);
}
