// Draws batches into a texture, on several threads. Only the main thread may call this.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

class Raster {
  public:
    explicit Raster(Texture& target) : target_(target) {}

    void Clear(Color color);
    void Draw(const Batch& batch);

  private:
    Texture& target_;
};

}  // namespace engine
