/*
 * Passes the events of the application's life to the functions in the service table, and owns the
 * global event dispatcher. Services are created, stepped, ticked and ended through the same loop,
 * in the order of the table.
 */
#include "core/app.h"

#include "core/events/event_dispatcher.h"
#include "core/services.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"

COMPONENT(App);
COMPONENT(BootStrap);

App* App::Instance = nullptr;

void App::OnCreated() {
    engine::Clock::SetTimeScale(1);
    Instance = this;
    engine::Clock::SetTargetFrameRate(60);
    InitEvent();
}

void App::InitEvent() {
    // The old dispatcher lives until the end of the frame, because one of its listeners may have
    // caused this call.
    engine::KeepForThisFrame(std::exchange(globalDispatcher, std::make_shared<EventDispatcher>()));
}

void App::OnApplicationBasicInitComplete() {
    ForEachService(&Service::make);
}

// The services end while the old dispatcher still exists, and the new ones are created with the
// new dispatcher in place.
void App::StartOver() {
    ForEachService(&Service::end);
    InitEvent();
    OnApplicationBasicInitComplete();
}

void App::OnPhysicsStep() {
    ForEachService(&Service::step);
}

void App::OnFrame() {
    ForEachService(&Service::tick);
}

// If a service throws an exception, it is logged, and the other services are still called.
void App::ForEachService(void (*Service::*call)(App& app)) {
    for (const Service& service : Services::Current().Table())
        if (service.*call)
            engine::CallAndLogErrors("App", service.name, [&] { (service.*call)(*this); });
}

void App::OnDestroyed() {
    // Another App may have become the instance since.
    if (Instance == this) Instance = nullptr;
}

void BootStrap::OnCreated() {
    Object().KeepAcrossScenes();
}

void BootStrap::OnFirstFrame() {
    engine::Clock::SetVSyncCount(0);
    engine::Clock::SetTargetFrameRate(60);
}
