// Particle effects that belong together and start together.
#pragma once

#include "ui/framework/controls/ui_control.h"

class UIParticleImageParent : public engine::Component, public IWidget {
  public:
    void Play();
    BOOST_DESCRIBE_CLASS(UIParticleImageParent, (engine::Component, IWidget), (Play), (), ())
};
