// Many small dots that fly off and fade: flashes, dust, sweat, confetti.
#pragma once

#include <random>

#include "engine/draw/drawable.h"
#include "engine/draw/gradient.h"
#include "engine/draw/material.h"
#include "engine/draw/texture.h"

namespace engine {

// How they fly: for whatever shows them.
class ParticleMotion {
  public:
    bool playOnAwake = true;
    bool loop = true;
    float duration = 1;         // seconds of one run
    float simulationSpeed = 1;  // 2: everything twice as fast
    float rateOverTime = 10;    // particles a second
    int burst = 0;              // and as many at once when a run begins
    float startLifetime = 1;    // seconds
    float startSpeed = 1;       // along the direction of their source
    float spread = 25;          // degrees by which they stray from it; 180: everywhere
    float radius = 0;           // they begin within that distance of the source
    float startSize = 0.1f, endSize = 0;
    float gravity = 0;  // downwards, per second and second
    Gradient colorOverLifetime;
    AssetRef<Texture> picture;  // none: soft dots

    // From the start of a run; those that fly go on.
    void Play();
    // No more of them; those that fly go on.
    void Stop() { playing_ = false; }
    void Clear() { particles_.clear(); }
    bool IsPlaying() const { return playing_ || !particles_.empty(); }

    BOOST_DESCRIBE_CLASS(ParticleMotion, (),
                         (playOnAwake, loop, duration, simulationSpeed, rateOverTime, burst,
                          startLifetime, startSpeed, spread, radius, startSize, endSize, gravity,
                          colorOverLifetime, picture, Play, Stop),
                         (), ())

  protected:
    ~ParticleMotion() = default;
    virtual Ray Source() const = 0;
    void Advance(float seconds);
    // Calls with the place, size and colour of each.
    template <class Function>
    void Each(Function&& function) const {
        for (const Particle& particle : particles_) {
            const float share = particle.age / particle.lifetime;
            function(particle.position, Lerp(startSize, endSize, share),
                     colorOverLifetime.Evaluate(share));
        }
    }

  private:
    struct Particle {
        Vector3 position, velocity;
        float age, lifetime;
    };

    void Emit(int count);
    Vector3 InUnitSphere();

    std::vector<Particle> particles_;
    std::minstd_rand random_;  // its own, so that what is seen changes no match
    bool playing_ = false;
    float runTime_ = 0, owed_ = 0;
};

// In the world, from the object along its forward direction.
class ParticleSystem : public Drawable, public ParticleMotion {
  public:
    AssetRef<Material> material;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(ParticleSystem, (Drawable, ParticleMotion), (material), (), ())

  private:
    Ray Source() const override;
};

}  // namespace engine
