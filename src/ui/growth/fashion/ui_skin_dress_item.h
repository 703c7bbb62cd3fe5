// A piece of clothing that the player can try on, wear or buy.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

class UISkinDressItem : public engine::BoundComponent, public IWidget {
  public:
    void Show(int skinId);
    // Called on every cell when one of them is selected.
    void DressSelect(int skinId);
    int Id() const { return curId_; }

    void OnCreated() override;

  private:
    void ShowWorn();
    void TryOn();
    void Buy() const;

    NODES(engine::Image, qualityBg, skinImg, newImg);
    NODES(engine::Text, skinName, attributeNameText, attributeValueText);
    NODES(engine::Button, selectedBtn, wearBtn, BuyBtn);
    NODES(engine::SceneObject, wearingGo, nodeEquiping, selectedGo, lockedGo, attributeObj);
    NODES(UIEquipMaterialCostItem, equipMaterialCostItem);

    int curId_ = 0;
};
