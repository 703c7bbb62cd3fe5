// Cuts off what its node's children show, and their hits, outside of the node's rectangle. Where
// the node has an image with round corners, it cuts along them.
#pragma once

#include "engine/scene/component.h"

namespace engine {

class Mask : public Component {
  public:
    float cornerRadius = 0;  // 0: that of the image

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Mask, (Component), (cornerRadius), (), ())
};

}  // namespace engine
