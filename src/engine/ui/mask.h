// Clips everything below its node to the node's rectangle: nothing outside is drawn or can be
// touched. If the node has an image with round corners, drawing is also clipped to these.
#pragma once

#include "engine/scene/component.h"

namespace engine {

class Mask : public Component {
  public:
    float cornerRadius = 0;  // 0: the radius of the node's image

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Mask, (Component), (cornerRadius), (), ())
};

}  // namespace engine
