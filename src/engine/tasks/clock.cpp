/*
 * Holds the times of the game in one ClockState and runs the frames. Step() first advances all
 * times and then calls the listeners of each phase in a fixed order, so that they already read the
 * values of the new frame. Physics can run several times or not at all in a frame, depending on
 * how much game time has accumulated.
 */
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
    // Game time that no physics step has used yet. With steps of 0.02 s, a frame of 0.05 s runs
    // two steps and leaves 0.01 s for the next frame.
    double physicsTime = 0;
    std::int64_t frameCount = 0;
    int targetFrameRate = 60;
    int vSyncCount = 0;
    std::int64_t startUtc = MachineTime();
    std::array<Signal<>, 7> phases;
    std::vector<std::shared_ptr<void>> kept;
};

ClockState& CurrentClock() {
    return Engine::Part<ClockState>();
}

}  // namespace

double Clock::Time() {
    return CurrentClock().time;
}
double Clock::UnscaledTime() {
    return CurrentClock().unscaledTime;
}
double Clock::RealTime() {
    return CurrentClock().realTime;
}
float Clock::DeltaTime() {
    return CurrentClock().deltaTime;
}
float Clock::UnscaledDeltaTime() {
    return CurrentClock().unscaledDeltaTime;
}
std::int64_t Clock::FrameCount() {
    return CurrentClock().frameCount;
}

float Clock::TimeScale() {
    return CurrentClock().timeScale;
}
void Clock::SetTimeScale(float scale) {
    // A negative scale becomes 0, which stops game time and physics while the unscaled and real
    // times go on.
    CurrentClock().timeScale = std::max(scale, 0.0f);
}

float Clock::FixedDeltaTime() {
    return CurrentClock().fixedDeltaTime;
}

int Clock::TargetFrameRate() {
    return CurrentClock().targetFrameRate;
}
void Clock::SetTargetFrameRate(int framesPerSecond) {
    CurrentClock().targetFrameRate = framesPerSecond;
}
int Clock::VSyncCount() {
    return CurrentClock().vSyncCount;
}
void Clock::SetVSyncCount(int refreshes) {
    CurrentClock().vSyncCount = refreshes;
}

std::int64_t Clock::UtcMilliseconds() {
    // The cast cuts off decimals. If rounding errors leave 49.9999999 ms, the small addition makes
    // this 50 instead of 49.
    return CurrentClock().startUtc +
           static_cast<std::int64_t>(CurrentClock().realTime * 1000 + 1e-6);
}
void Clock::SetUtcMilliseconds(std::int64_t now) {
    CurrentClock().startUtc += now - UtcMilliseconds();
}

Signal<>& During(Phase phase) {
    return CurrentClock().phases[static_cast<std::size_t>(phase)];
}

void KeepForThisFrame(std::shared_ptr<void> replaced) {
    if (replaced) CurrentClock().kept.push_back(std::move(replaced));
}

void Step(double seconds, double suspendedSeconds) {
    ClockState& state = CurrentClock();
    // The list is emptied before its objects are released, so a destructor that calls
    // KeepForThisFrame() adds to a new list and not to the one being cleared.
    std::exchange(state.kept, {}).clear();
    const double scaled = seconds * state.timeScale;
    ++state.frameCount;
    state.unscaledTime += seconds;
    // For example, 0.02 s after a suspension of 5 s at time scale 0.5 adds 5.02 s here, 0.02 s to
    // unscaledTime and 0.01 s to time.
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
