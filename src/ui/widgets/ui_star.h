// Five stars that show any number: after each five, they start again in the next tier.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"

class UIStar : public engine::BoundComponent {
  public:
    // With `alpha`, missing stars of the first tier are invisible.
    void Show(int starCount, bool alpha = false);

  protected:
    NODES(engine::Image, star0Img, star1Img, star2Img, star3Img, star4Img);
};
