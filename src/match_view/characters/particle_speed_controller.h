// Makes particles faster and more frequent over time.
#pragma once

#include "engine/draw/particles.h"

class ParticleSpeedController : public engine::Component {
  public:
    // Null: uses the particle system on this node.
    engine::Ref<engine::ParticleSystem> particleSystem;
    float speedIncreaseRate = 0.1f;  // per second
    float currentSpeed = 1;          // also the number of new particles per second

    void OnFirstFrame() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(ParticleSpeedController, (engine::Component),
                         (particleSystem, speedIncreaseRate, currentSpeed), (), ())
};
