// The mark on the ground where the player's shot will land. What of it lies beyond the court's
// lines has another colour. Its material says the rest:
//   _Radius                  of the ring, in the world
//   _BoundsMin, _BoundsMax   the court
//   _UseMaterialRate         how likely the net is in the way, 0 to 1
//   _IsShowLine              1: it may or may not be, so the rim is broken
#pragma once

#include "engine/draw/shapes.h"

class LandingRing : public engine::Shape {
  public:
    engine::Color outColor, netColor;
    float edge = 0.05f;  // how broad the rim is

    void Draw(engine::WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(LandingRing, (engine::Shape), (outColor, netColor, edge), (), ())
};
