#include "core/utils/pause_utils.h"

#include "core/utils/holds.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"

namespace {

struct Pauses {
    Holds match{[](int) {}};
    Holds time{[](int count) { engine::Clock::SetTimeScale(count > 0 ? 0.0f : 1.0f); }};
};

Pauses& Now() {
    return engine::Engine::Part<Pauses>();
}

}  // namespace

engine::Subscription PauseUtils::PauseMatch() {
    return Now().match.Take();
}

PauseUtils::Pause PauseUtils::PauseMatchAndTime() {
    return {Now().match.Take(), Now().time.Take()};
}

int PauseUtils::PauseCount() {
    return Now().match.Count();
}

int PauseUtils::RealtimePauseCount() {
    return Now().time.Count();
}

void PauseUtils::Reset() {
    Now().match.Reset();
    Now().time.Reset();
}
