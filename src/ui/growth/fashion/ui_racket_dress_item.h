// A racket in a list of clothes. If the player owns the racket, the button equips it, otherwise it
// opens the shop.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIRacketDressItem : public engine::BoundComponent {
  public:
    void Show(int equipId);

    void OnCreated() override;

  private:
    void DressSelect(int equipId);
    void ShowWorn();
    void Wear() const;

    NODES(engine::Image, rareImg, skinImg, newImg);
    NODES(engine::Text, skinName, wearText);
    NODES(engine::Button, selectedBtn, wearBtn);
    NODES(engine::SceneObject, wearingGo, selectedGo, lockedGo);

    int curId_ = 0;
};
