// Shows any number of stars with only five images. From the sixth star on, the images change one
// after another to stars of a higher tier. For example, 7 stars are shown as two stars of the
// second tier and three of the first.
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
