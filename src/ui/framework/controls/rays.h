// Rays of light that spread from the middle of the node to its edge. Large rotated images are slow
// to draw, these are not. Add a ConstantRotator to turn them.
#pragma once

#include "engine/ui/graphic.h"

class Rays : public engine::Graphic {
  public:
    int count = 12;  // the gaps between the rays are as wide as the rays

    void Draw(engine::Batch& mesh) override;
    std::uint64_t Hash() const override;
    BOOST_DESCRIBE_CLASS(Rays, (engine::Graphic), (count), (), ())
};
