// The card of a coach: his quality, face, kind and name, and the level of his slot. The piece
// CoachCard draws it.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class CoachCard : public engine::BoundComponent {
  public:
    // Without a level none is shown.
    void Show(int coachId, int star, int level = 0);

  private:
    NODES(engine::Image, rareBgImg, iconImg, rareIconImg, attriImg);
    NODES(engine::Text, nameText, lvText);
    NODES(engine::SceneObject, level);
};

// A picture, a name and its colour for a quality of coaches: the piece CoachQuality.
class CoachQualityBadge : public engine::BoundComponent {
  public:
    void Show(int quality);

  private:
    NODES(engine::Image, rareBg, rareIcon);
    NODES(engine::Text, rareText);
};
