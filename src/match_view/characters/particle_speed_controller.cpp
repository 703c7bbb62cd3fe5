/*
 * Every frame, raises currentSpeed by speedIncreaseRate times the frame's duration and uses it as
 * both simulation speed and emission rate; without a particle system, currentSpeed stands still
 * too.
 */
#include "match_view/characters/particle_speed_controller.h"

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"

COMPONENT(ParticleSpeedController);

void ParticleSpeedController::OnFirstFrame() {
    if (!particleSystem) particleSystem = Object().Get<engine::ParticleSystem>();
}

void ParticleSpeedController::OnFrame() {
    if (!particleSystem) return;
    currentSpeed += speedIncreaseRate * engine::Clock::DeltaTime();
    particleSystem->simulationSpeed = particleSystem->rateOverTime = currentSpeed;
}
