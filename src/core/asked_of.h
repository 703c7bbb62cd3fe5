// The one way in which a room asks those above it. It declares an interface a subject, whose
// methods have defaults; the room that knows the answer derives from it and says so. While nobody
// does, the defaults answer.
//
//   struct PlayerFacts : AskedOf<PlayerFacts> { virtual int BestLevel() const { return 0; } };
//
//   PlayerFacts::Current().BestLevel();   // below
//   PlayerFacts::Use(&ours);              // above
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
