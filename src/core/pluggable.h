// Lets a module call modules above it without depending on them. The lower module declares an
// interface with default answers, and the higher module implements it:
//
//   struct PlayerFacts : Pluggable<PlayerFacts> { virtual int BestLevel() const { return 0; } };
//
//   PlayerFacts::Current().BestLevel();   // in the lower module
//   PlayerFacts::Use(&implementation);    // in the higher module
#pragma once

#include "engine/engine.h"

template <class T>
class Pluggable {
  public:
    static T& Current() { return *engine::Engine::Part<Selection>().current; }
    // Null: use the defaults. Call Use(nullptr) before the implementation is destroyed.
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
