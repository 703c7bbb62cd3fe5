// Particles on a canvas, such as sparks around a reward or confetti. They start upwards from the
// node's pivot. All lengths are in units of the canvas.
#pragma once

#include "engine/draw/particles.h"
#include "engine/ui/graphic.h"

namespace engine {

class ParticleImage : public Graphic, public ParticleMotion {
  public:
    ParticleImage();

    void Draw(Batch& mesh) override;
    std::uint64_t Hash() const override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(ParticleImage, (Graphic, ParticleMotion), (), (), ())

  private:
    Ray Source() const override { return {{}, {0, 1, 0}}; }
};

}  // namespace engine
