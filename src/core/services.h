// The table of the long-lived services, which client/services.cpp defines. App creates, updates and
// ends them in the order of the table.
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
    void (*make)(App& app) = nullptr;  // at the start, and again after each logout
    void (*tick)(App& app) = nullptr;  // in every rendered frame
    void (*step)(App& app) = nullptr;  // in every physics step
    void (*end)(App& app) = nullptr;   // at a logout
};

class Services : public Pluggable<Services> {
  public:
    virtual ~Services() = default;
    virtual std::span<const Service> Table() const { return {}; }

    // Functions for most table entries. Make() keeps the old service until the end of the frame,
    // because it may be on the call stack.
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
