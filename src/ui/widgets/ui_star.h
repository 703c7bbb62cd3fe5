// A row of five stars that shows any number: after five they start over, one tier higher.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"

class UIStar : public engine::BoundComponent {
  public:
    // With `alpha` those that are not earned yet are not seen.
    void Show(int starCount, bool alpha = false);

  protected:
    NODES(engine::Image, star0Img, star1Img, star2Img, star3Img, star4Img);
};
