/*
 * Keeps one flag in the engine, which each object may set and then restores when it ends, so
 * nested objects must end in reverse order.
 */
#include "core/automatic_action.h"

#include "engine/engine.h"

static bool& State() {
    struct AutomaticActionState {
        bool isRunning = false;
    };
    return engine::Engine::Part<AutomaticActionState>().isRunning;
}

AutomaticAction::AutomaticAction(bool isAutomatic) : outer_(State()) {
    // Passing false inside an automatic action leaves the flag set.
    State() = outer_ || isAutomatic;
}

AutomaticAction::~AutomaticAction() {
    State() = outer_;
}

bool AutomaticAction::IsRunning() {
    return State();
}
