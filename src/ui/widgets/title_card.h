// A player's title and its attribute bonus. Used by the template pieces/TitleCard.prefab.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "ui/widgets/player_title_item.h"

class TitleCard : public engine::BoundComponent {
  public:
    void InitById(int titleId);

  private:
    NODES(PlayerTitleItem, title);
    NODES(engine::Text, bonus);
};
