/*
 * Shows moving particles as dots on a canvas. OnFrame() moves them on by the time of the frame,
 * Hash() changes so that they are drawn again, and Draw() adds one dot for each.
 */
#include "engine/ui/particle_image.h"

#include "engine/draw/pen.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

namespace engine {

ParticleImage::ParticleImage() {
    raycastTarget = false;
    startSpeed = 300;
    startSize = 24;
}

void ParticleImage::OnEnabled() {
    Graphic::OnEnabled();
    if (playOnAwake) Play();
}

void ParticleImage::OnDisabled() {
    Graphic::OnDisabled();
    Stop();
    Clear();
}

void ParticleImage::OnFrame() {
    Advance(Clock::DeltaTime());
}

// Returns another value in each frame while there are particles, so that they are drawn again.
std::uint64_t ParticleImage::Hash() const {
    // The added 1 keeps frame 0 distinct from the 0 that is returned while nothing plays.
    return IsPlaying() ? static_cast<std::uint64_t>(Clock::FrameCount()) + 1 : 0;
}

void ParticleImage::Draw(Batch& mesh) {
    Each([&](Vector3 position, float size, Color color) {
        AddDot(mesh, Exists(picture) ? picture.get() : nullptr, position.XY(), {size / 2, size / 2},
               color * Tinted());
    });
}

COMPONENT(ParticleImage);

}  // namespace engine
