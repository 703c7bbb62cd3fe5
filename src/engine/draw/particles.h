// Particle effects: many small dots that fly and fade, such as flashes, dust, sweat and confetti.
#pragma once

#include <random>

#include "engine/draw/drawable.h"
#include "engine/draw/gradient.h"
#include "engine/draw/material.h"
#include "engine/draw/texture.h"

namespace engine {

// The settings and the movement of particles. Subclasses decide where the particles start, and draw
// them.
class ParticleMotion {
  public:
    bool playOnAwake = true;
    bool loop = true;
    float duration = 1;         // length of one run, in seconds
    float simulationSpeed = 1;  // 2: twice as fast
    float rateOverTime = 10;    // particles per second
    int burst = 0;              // additional particles at the start of each run
    float startLifetime = 1;    // seconds
    float startSpeed = 1;       // units per second
    float spread = 25;          // degrees around the source's direction; 180: all directions
    float radius = 0;           // particles start within this distance of the source
    float startSize = 0.1f, endSize = 0;
    float gravity = 0;  // downwards, in units per second squared
    Gradient colorOverLifetime;
    AssetRef<Texture> picture;  // null: soft dots

    // Starts a new run. Existing particles continue.
    void Play();
    // Stops creating particles. Existing particles continue.
    void Stop() { isPlaying_ = false; }
    void Clear() { particles_.clear(); }
    bool IsPlaying() const { return isPlaying_ || !particles_.empty(); }

    Signal<> started;  // called at the start of each run

    BOOST_DESCRIBE_CLASS(ParticleMotion, (),
                         (playOnAwake, loop, duration, simulationSpeed, rateOverTime, burst,
                          startLifetime, startSpeed, spread, radius, startSize, endSize, gravity,
                          colorOverLifetime, picture, Play, Stop),
                         (), ())

  protected:
    ~ParticleMotion() = default;
    virtual Ray Source() const = 0;
    void Advance(float seconds);
    // Calls the function with the position, size and colour of each particle.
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
    std::minstd_rand random_;  // its own generator, so that effects do not influence matches
    bool isPlaying_ = false;
    float runTime_ = 0, pending_ = 0;
};

// Particles in the world that fly along the forward direction of the object.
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
