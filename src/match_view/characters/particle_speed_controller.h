// Makes the particles on its object fly faster and faster.
#pragma once

#include "engine/draw/particles.h"

class ParticleSpeedController : public engine::Component {
  public:
    engine::Ref<engine::ParticleSystem> particleSystem;  // none: that of its object
    float speedIncreaseRate = 0.1f;                      // per second
    float currentSpeed = 1;                              // also how many begin in a second

    void OnFirstFrame() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(ParticleSpeedController, (engine::Component),
                         (particleSystem, speedIncreaseRate, currentSpeed), (), ())
};
