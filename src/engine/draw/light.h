// A directional light, like the sun: it shines along the forward direction of its object and shades
// what cameras see. It casts no shadows.
#pragma once

#include "engine/scene/component.h"

namespace engine {

class Light : public Component {
  public:
    Color color;
    float intensity = 1;
    std::uint32_t renderingLayerMask = 1;  // has no effect: the light shines on everything

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Light, (Component), (color, intensity, renderingLayerMask), (), ())
};

}  // namespace engine
