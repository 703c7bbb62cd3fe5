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

struct Times {
    double time = 0;
    double unscaledTime = 0;
    double realTime = 0;
    float deltaTime = 0;
    float unscaledDeltaTime = 0;
    float timeScale = 1;
    float fixedDeltaTime = 0.02f;
    double physicsDebt = 0;
    std::int64_t frameCount = 0;
    int targetFrameRate = 60;
    int vSyncCount = 0;
    std::int64_t startUtc = MachineTime();
    std::array<Signal<>, 7> phases;
    std::vector<std::shared_ptr<void>> kept;
};

Times& Now() {
    return Engine::Part<Times>();
}

}  // namespace

double Clock::Time() {
    return Now().time;
}
double Clock::UnscaledTime() {
    return Now().unscaledTime;
}
double Clock::RealTime() {
    return Now().realTime;
}
float Clock::DeltaTime() {
    return Now().deltaTime;
}
float Clock::UnscaledDeltaTime() {
    return Now().unscaledDeltaTime;
}
std::int64_t Clock::FrameCount() {
    return Now().frameCount;
}

float Clock::TimeScale() {
    return Now().timeScale;
}
void Clock::SetTimeScale(float scale) {
    Now().timeScale = std::max(scale, 0.0f);
}

float Clock::FixedDeltaTime() {
    return Now().fixedDeltaTime;
}

int Clock::TargetFrameRate() {
    return Now().targetFrameRate;
}
void Clock::SetTargetFrameRate(int framesPerSecond) {
    Now().targetFrameRate = framesPerSecond;
}
int Clock::VSyncCount() {
    return Now().vSyncCount;
}
void Clock::SetVSyncCount(int refreshes) {
    Now().vSyncCount = refreshes;
}

std::int64_t Clock::UtcMilliseconds() {
    return Now().startUtc + static_cast<std::int64_t>(Now().realTime * 1000 + 1e-6);
}
void Clock::SetUtcMilliseconds(std::int64_t now) {
    Now().startUtc += now - UtcMilliseconds();
}

Signal<>& During(Phase phase) {
    return Now().phases[static_cast<std::size_t>(phase)];
}

void KeepForThisFrame(std::shared_ptr<void> replaced) {
    if (replaced) Now().kept.push_back(std::move(replaced));
}

void Step(double seconds, double heldUp) {
    Times& now = Now();
    std::exchange(now.kept, {}).clear();
    const double scaled = seconds * now.timeScale;
    ++now.frameCount;
    now.unscaledTime += seconds;
    now.realTime += heldUp + seconds;
    now.time += scaled;
    now.unscaledDeltaTime = static_cast<float>(seconds);
    now.deltaTime = static_cast<float>(scaled);

    During(Phase::Input).Call();
    // The tolerance makes up for rounding errors: 50 steps of 0.02 s fit into a second of frames.
    for (now.physicsDebt += scaled; now.physicsDebt >= now.fixedDeltaTime - 1e-7;
         now.physicsDebt -= now.fixedDeltaTime)
        During(Phase::Physics).Call();
    for (Phase phase : {Phase::Update, Phase::Tasks, Phase::Late, Phase::Destroy, Phase::Draw})
        During(phase).Call();
}

}  // namespace engine
