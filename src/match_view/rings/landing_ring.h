// The ring on the ground where the player's shot will land. Parts where the shot would lose the
// point have another colour. Its material has these properties:
//   _Radius                  the radius in the world
//   _BoundsMin, _BoundsMax   the area in which the shot must land
//   _UseMaterialRate         the risk of hitting the net, 0 to 1
//   _IsShowLine              1: the shot may or may not hit the net, so the rim is dashed
#pragma once

#include "engine/draw/shapes.h"

class LandingRing : public engine::Shape {
  public:
    engine::Color outColor, netColor;
    float edge = 0.05f;  // width of the rim

    void Draw(engine::WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(LandingRing, (engine::Shape), (outColor, netColor, edge), (), ())
};
