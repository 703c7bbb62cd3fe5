// Turns batches into pixels. Only the main thread may use it; it shares the work with others.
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
