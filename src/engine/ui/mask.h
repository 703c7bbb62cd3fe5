// Cuts off what its node's children show, and their hits, outside of the node's rectangle.
#pragma once

#include "engine/scene/component.h"

namespace engine {

class Mask : public Component {
  public:
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Mask, (Component), (), (), ())
};

}  // namespace engine
