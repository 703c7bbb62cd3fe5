// Turns without end: rays behind a prize, a ring that waits.
#pragma once

#include "engine/scene/component.h"

class ConstantRotator : public engine::Component {
  public:
    float rotateSpeed = 0;  // degrees a second, to the left

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(ConstantRotator, (engine::Component), (rotateSpeed), (), ())
};
