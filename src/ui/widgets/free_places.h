// Shows the places of items that the player does not own yet, behind a grid of the owned ones. Used
// by the template pieces/FreePlaces.prefab.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"

class FreePlace : public engine::BoundComponent {
  public:
    NODES(engine::SceneObject, sign);
    NODES(engine::Text, howToGet);
};

class FreePlaces : public engine::BoundComponent {
  public:
    // Owned items cover their places, so `all` counts them too. `ways` names the ways to get the
    // next item, such as "商店、礼盒". If something covers a free place, set `covered` to its
    // index: the ways then appear on the next one.
    void Show(int owned, int all, const std::string& ways, int covered = -1);

  private:
    NODES(FreePlace, place);
    Copies<FreePlace> places_;
};
