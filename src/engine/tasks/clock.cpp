#include "engine/tasks/clock.h"

#include <algorithm>
#include <array>
#include <chrono>

#include "engine/engine.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

std::int64_t MachineTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

struct ClockState {
    double time = 0;
    double unscaledTime = 0;
    double realTime = 0;
    float deltaTime = 0;
    float unscaledDeltaTime = 0;
    float timeScale = 1;
    float fixedDeltaTime = 0.02f;
    double physicsTime = 0;
    std::int64_t frameCount = 0;
    int targetFrameRate = 60;
    int vSyncCount = 0;
    std::int64_t startUtc = MachineTime();
    std::array<Signal<>, 7> phases;
    std::vector<std::shared_ptr<void>> kept;
};

ClockState& State() {
    return Engine::Part<ClockState>();
}

}  // namespace

double Clock::Time() {
    return State().time;
}
double Clock::UnscaledTime() {
    return State().unscaledTime;
}
double Clock::RealTime() {
    return State().realTime;
}
float Clock::DeltaTime() {
    return State().deltaTime;
}
float Clock::UnscaledDeltaTime() {
    return State().unscaledDeltaTime;
}
std::int64_t Clock::FrameCount() {
    return State().frameCount;
}

float Clock::TimeScale() {
    return State().timeScale;
}
void Clock::SetTimeScale(float scale) {
    State().timeScale = std::max(scale, 0.0f);
}

float Clock::FixedDeltaTime() {
    return State().fixedDeltaTime;
}

int Clock::TargetFrameRate() {
    return State().targetFrameRate;
}
void Clock::SetTargetFrameRate(int framesPerSecond) {
    State().targetFrameRate = framesPerSecond;
}
int Clock::VSyncCount() {
    return State().vSyncCount;
}
void Clock::SetVSyncCount(int refreshes) {
    State().vSyncCount = refreshes;
}

std::int64_t Clock::UtcMilliseconds() {
    return State().startUtc + static_cast<std::int64_t>(State().realTime * 1000 + 1e-6);
}
void Clock::SetUtcMilliseconds(std::int64_t now) {
    State().startUtc += now - UtcMilliseconds();
}

Signal<>& During(Phase phase) {
    return State().phases[static_cast<std::size_t>(phase)];
}

void KeepForThisFrame(std::shared_ptr<void> replaced) {
    if (replaced) State().kept.push_back(std::move(replaced));
}

void Step(double seconds, double suspendedSeconds) {
    ClockState& state = State();
    std::exchange(state.kept, {}).clear();
    const double scaled = seconds * state.timeScale;
    ++state.frameCount;
    state.unscaledTime += seconds;
    state.realTime += suspendedSeconds + seconds;
    state.time += scaled;
    state.unscaledDeltaTime = static_cast<float>(seconds);
    state.deltaTime = static_cast<float>(scaled);

    During(Phase::Input).Call();
    // The tolerance makes up for rounding errors. Without it, the frames of one second could
    // contain only 49 steps of 0.02 s instead of 50.
    for (state.physicsTime += scaled; state.physicsTime >= state.fixedDeltaTime - 1e-7;
         state.physicsTime -= state.fixedDeltaTime)
        During(Phase::Physics).Call();
    for (Phase phase : {Phase::Update, Phase::Tasks, Phase::Late, Phase::Destroy, Phase::Draw})
        During(phase).Call();
}

}  // namespace engine
