// Starts all particle effects below its node together.
#pragma once

#include "ui/framework/controls/ui_control.h"

class UIParticleImageParent : public engine::Component, public IWidget {
  public:
    void Play();
    BOOST_DESCRIBE_CLASS(UIParticleImageParent, (engine::Component, IWidget), (Play), (), ())
};
