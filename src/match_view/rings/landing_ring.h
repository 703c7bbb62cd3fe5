// The ring on the ground where the player's shot will land. Parts where the shot would lose the
// point have another colour. Its material has these properties:
//   _Radius                  the radius in the world
//   _BoundsMin, _BoundsMax   the area in which the shot must land
//   _UseMaterialRate         how many of the possible flights hit the net: 0, 0.5 (some) or 1 (all)
//   _IsShowLine              1: only some of them do, so the rim is dashed
//   _IsStopped               1: the net will stop this shot, so the whole ring has the other colour
#pragma once

#include "engine/draw/shapes.h"

class LandingRing : public engine::Shape {
  public:
    engine::Color outColor, netColor;
    float edge = 0.05f;  // width of the rim

    void Draw(engine::WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(LandingRing, (engine::Shape), (outColor, netColor, edge), (), ())
};
