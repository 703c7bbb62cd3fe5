// Base class of everything that is loaded from files: sprites, sounds, clips, templates. Assets are
// shared. Unload() frees an asset even if other objects still point to it, so check Exists() before
// using one.
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/life.h"

namespace engine {

class Asset : public Owner {
  public:
    std::string name;

    bool Exists() const { return !GetLife().Ended(); }
    // Frees the data, such as pixels or samples. The Asset object itself exists until the last
    // AssetRef to it is gone.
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
