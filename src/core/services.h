// The table of the services that App owns. client/services.cpp defines it. App creates, updates and
// ends the services in the order of the table. An example of an entry:
//
//   {.name = "TimerSystem",
//    .make = Services::Make<&App::timerSystem>,
//    .tick = Services::Call<&App::timerSystem, &TimerSystem::Tick>},
#pragma once

#include <span>

#include "core/app.h"
#include "core/pluggable.h"
#include "engine/tasks/step.h"

struct Service {
    const char* name;
    void (*make)(App& app) = nullptr;  // called at the start, and again after each logout
    void (*tick)(App& app) = nullptr;  // called in each rendered frame
    void (*step)(App& app) = nullptr;  // called in each physics step
    void (*end)(App& app) = nullptr;   // called at a logout
};

class Services : public Pluggable<Services> {
  public:
    virtual ~Services() = default;
    virtual std::span<const Service> Table() const { return {}; }

    // Two functions for the entries of the table. Make<&App::x>() creates a service and stores it
    // in App::x. The previous service is destroyed only at the end of the frame, because one of its
    // functions may still be running. Call<&App::x, method>() calls a method of this service, if it
    // exists.
    template <auto field>
    static void Make(App& app) {
        using Pointer = std::remove_reference_t<decltype(app.*field)>;
        engine::KeepForThisFrame(
            std::exchange(app.*field, std::make_shared<typename Pointer::element_type>()));
    }
    template <auto field, auto method>
    static void Call(App& app) {
        if (app.*field) (*(app.*field).*method)();
    }
};
