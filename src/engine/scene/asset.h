// What is loaded rather than built: sprites, sounds, clips, templates. Shared by all who use it.
// Unloading ends it while others still point to it: they ask Exists() before they use it.
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/life.h"

namespace engine {

class Asset : public Owner {
  public:
    std::string name;

    bool Exists() const { return !GetLife().Ended(); }
    // Gives back what it holds (pixels, samples); the object itself stays until nobody points to
    // it.
    void Unload() {
        EndLife();
        Free();
    }

  protected:
    virtual void Free() {}
};

template <class T>
using AssetRef = std::shared_ptr<T>;

template <class T>
bool Exists(const AssetRef<T>& asset) {
    return asset && asset->Exists();
}

}  // namespace engine
