// Lets a module call modules above it without depending on them. The lower module declares an
// interface with default answers, and the higher module implements it:
//
//   struct PlayerFacts : AskedOf<PlayerFacts> { virtual int BestLevel() const { return 0; } };
//
//   PlayerFacts::Current().BestLevel();   // in the lower module
//   PlayerFacts::Use(&implementation);    // in the higher module
#pragma once

#include "engine/engine.h"

template <class T>
class AskedOf {
  public:
    static T& Current() { return *engine::Engine::Part<Answering>().now; }
    // Null: use the defaults. Call Use(nullptr) before the implementation is destroyed.
    static void Use(T* other) {
        Answering& answering = engine::Engine::Part<Answering>();
        answering.now = other ? other : &answering.nobody;
    }

  private:
    struct Answering {
        T nobody;
        T* now = &nobody;
    };
};
