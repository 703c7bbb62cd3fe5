// Rotates its node forever, for example the rays behind a prize or a loading icon.
#pragma once

#include "engine/scene/component.h"

class ConstantRotator : public engine::Component {
  public:
    float rotateSpeed = 0;  // degrees per second, anticlockwise

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(ConstantRotator, (engine::Component), (rotateSpeed), (), ())
};
