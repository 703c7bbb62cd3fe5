// Shows a number of stars with five images. The images show the tier of the stars: with 7 stars,
// two are of the second tier and three of the first.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"

class UIStar : public engine::BoundComponent {
  public:
    // If `alpha` is true and there are fewer than five stars, the missing ones are invisible.
    void Show(int starCount, bool alpha = false);

  protected:
    NODES(engine::Image, star0Img, star1Img, star2Img, star3Img, star4Img);
};
