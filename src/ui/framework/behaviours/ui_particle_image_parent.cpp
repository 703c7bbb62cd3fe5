#include "ui/framework/behaviours/ui_particle_image_parent.h"

#include "engine/scene/component_type.h"
#include "engine/ui/particle_image.h"

COMPONENT(UIParticleImageParent);

void UIParticleImageParent::Play() {
    Object().SetActive(true);
    for (engine::ParticleImage* effect : Object().GetAllInChildren<engine::ParticleImage>(true))
        effect->Play();
}
