// Lets a library call libraries above it without depending on them. The lower library declares an
// interface with default behaviour, and a higher library provides the implementation:
//
//   struct PlayerFacts : Pluggable<PlayerFacts> { virtual int BestLevel() const { return 0; } };
//
//   PlayerFacts::Current().BestLevel();   // in the lower library
//   PlayerFacts::Use(&implementation);    // in the higher library
#pragma once

#include "engine/engine.h"

template <class T>
class Pluggable {
  public:
    static T& Current() { return *engine::Engine::Part<Selection>().current; }
    // Selects the implementation. Null selects the default behaviour. Call Use(nullptr) before the
    // implementation is destroyed.
    static void Use(T* implementation) {
        Selection& selection = engine::Engine::Part<Selection>();
        selection.current = implementation ? implementation : &selection.defaults;
    }

  private:
    struct Selection {
        T defaults;
        T* current = &defaults;
    };
};
