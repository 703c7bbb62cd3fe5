// For interfaces through which this room asks those above it, who may not be there: then the
// interface's own defaults answer.
#pragma once

#include "engine/engine.h"

template <class T>
class AskedOf {
  public:
    static T& Current() { return *engine::Engine::Part<Answering>().now; }
    // Null: nobody. Whoever answers takes itself back before it ends.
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
