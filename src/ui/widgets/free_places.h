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
    // Owned items cover their places, so `all` counts them too. The first free place shows
    // `howToGet` instead of its icon, unless it is empty.
    void Show(int owned, int all, const std::string& howToGet = "");

  private:
    NODES(FreePlace, place);
    Copies<FreePlace> places_;
};
