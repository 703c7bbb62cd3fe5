/*
 * Creates, moves and removes particles, and draws them as billboards. Play() starts a run, and
 * Advance() then moves the existing particles, drops expired ones and emits new ones. Stop() ends
 * only the emission, so existing particles live on until they expire or Clear() removes them.
 */
#include "engine/draw/particles.h"

#include "engine/draw/world_painter.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(ParticleSystem);

void ParticleMotion::Play() {
    isPlaying_ = true;
    runTime_ = pending_ = 0;
    Emit(burst);
    started.Call();
}

void ParticleSystem::OnEnabled() {
    Drawable::OnEnabled();
    if (playOnAwake) Play();
}

void ParticleSystem::OnDisabled() {
    Drawable::OnDisabled();
    Stop();
    Clear();
}

// Tries points in a cube until one lies inside the sphere, which keeps them evenly spread. About
// half of the tries succeed.
Vector3 ParticleMotion::InUnitSphere() {
    std::uniform_real_distribution<float> side(-1, 1);
    for (;;) {
        const Vector3 point{side(random_), side(random_), side(random_)};
        if (Dot(point, point) <= 1) return point;
    }
}

void ParticleMotion::Emit(int count) {
    constexpr std::size_t MaxParticles = 1000;
    const Ray source = Source();
    // A spread of 90 gives 1, a random offset as long as the direction itself. At 180 the
    // direction of the source is ignored.
    const float deviation = std::clamp(spread, 0.0f, 180.0f) / 90;
    std::uniform_real_distribution<float> around(0.7f, 1.3f);
    // Particles above the limit are dropped, not postponed.
    for (; count > 0 && particles_.size() < MaxParticles; --count) {
        const Vector3 random = InUnitSphere();
        const Vector3 direction =
            deviation >= 2 ? Normalized(random) : Normalized(source.direction + random * deviation);
        particles_.push_back({source.origin + InUnitSphere() * radius,
                              direction * (startSpeed * around(random_)), 0,
                              startLifetime * around(random_)});
    }
}

void ParticleMotion::Advance(float seconds) {
    const float step = seconds * simulationSpeed;
    for (Particle& particle : particles_) {
        particle.age += step;
        particle.velocity.y -= gravity * step;
        particle.position = particle.position + particle.velocity * step;
    }
    // This comes before Emit(), so new particles first move in the next call.
    std::erase_if(particles_, [](const Particle& p) { return p.age >= p.lifetime; });
    if (!isPlaying_) return;
    runTime_ += step;
    if (runTime_ >= duration) {
        if (!loop) return Stop();
        // A step that is longer than the duration still starts only one new run.
        runTime_ = 0;
        Emit(burst);
        started.Call();
    }
    // The fraction is carried over, so low rates work at any frame rate. At 10 per second, a step
    // of 0.25 gives 2.5: two particles now, and 0.5 is kept.
    pending_ += rateOverTime * step;
    const float due = std::floor(pending_);
    pending_ -= due;
    Emit(static_cast<int>(due));
}

Ray ParticleSystem::Source() const {
    return {Transform().Position(), Transform().Forward()};
}

void ParticleSystem::OnFrame() {
    Advance(Clock::DeltaTime());
}

void ParticleSystem::Draw(WorldPainter& painter) {
    Each([&](Vector3 position, float size, Color color) {
        painter.Billboard(position, {size, size}, material ? color * material->color : color,
                          picture.get());
    });
}

}  // namespace engine
