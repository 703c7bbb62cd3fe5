#include "core/app.h"

#include "core/events/event_dispatcher.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"

namespace {

App::Wiring wiring{};

}  // namespace

COMPONENT(App);
COMPONENT(BootStrap);

App* App::Instance = nullptr;

void App::Wire(const Wiring& rooms) {
    wiring = rooms;
}

void App::OnCreated() {
    engine::Clock::SetTimeScale(1);
    Instance = this;
    engine::Clock::SetTargetFrameRate(60);
    InitEvent();
}

void App::InitEvent() {
    engine::KeepForThisFrame(std::exchange(globalDispatcher, std::make_shared<EventDispatcher>()));
}

void App::OnApplicationBasicInitComplete() {
    for (const std::shared_ptr<void>& replaced : std::initializer_list<std::shared_ptr<void>>{
             audioManager, timerSystem, timeMgr, redPointModule, uiQueueModule, cameraModelSystem,
             sceneEnvironmentSystem, httpReq})
        engine::KeepForThisFrame(replaced);
    if (wiring.createServices) wiring.createServices(*this);
}

void App::StartOver() {
    if (wiring.endServices) wiring.endServices(*this);
    InitEvent();
    OnApplicationBasicInitComplete();
}

void App::OnPhysicsStep() {
    if (wiring.runPhysicsStep) wiring.runPhysicsStep(*this);
}

void App::OnFrame() {
    if (wiring.runFrame) wiring.runFrame(*this);
}

void App::OnDestroyed() {
    if (Instance == this) Instance = nullptr;
}

void BootStrap::OnCreated() {
    Object().KeepAcrossScenes();
}

void BootStrap::OnFirstFrame() {
    engine::Clock::SetVSyncCount(0);
    engine::Clock::SetTargetFrameRate(60);
}
