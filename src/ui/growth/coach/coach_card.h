// A card that shows a coach: quality, face, type and name. It can also show the level of the
// coach's slot (see slot_coach.h). Its template is pieces/CoachCard.prefab.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class CoachCard : public engine::BoundComponent {
  public:
    // `level` is the level of the coach's slot. 0: shows no level.
    void Show(int coachId, int star, int level = 0);

  private:
    NODES(engine::Image, rareBgImg, iconImg, rareIconImg, attriImg);
    NODES(engine::Text, nameText, lvText);
    NODES(engine::SceneObject, level);
};

// The icon, name and colour of a coach quality. Its template is pieces/CoachQuality.prefab.
class CoachQualityBadge : public engine::BoundComponent {
  public:
    void Show(int quality);

  private:
    NODES(engine::Image, rareBg, rareIcon);
    NODES(engine::Text, rareText);
};
