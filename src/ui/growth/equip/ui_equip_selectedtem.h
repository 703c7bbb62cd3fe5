// The card over the selected piece of equipment, with buttons to wear and to upgrade it.
#pragma once

#include "ui/growth/equip/ui_equip_item.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

class UIEquipSelectedtem : public engine::BoundComponent, public IWidget {
  public:
    // Heights of the card. unLockHeight: the item can be upgraded. lockHeight: the player does not
    // own it. maxHeight: it is at its highest level.
    float unLockHeight = 360, lockHeight = 214, maxHeight = 280;

    void InitSelected(int equipId);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIEquipSelectedtem, (engine::Component, IWidget),
                         (unLockHeight, lockHeight, maxHeight), (), ())

  private:
    void RefreshUpgrade();
    void Wear() const;
    void Upgrade() const;

    NODES(UIEquipItem, uiEquipItem);
    NODES(engine::Button, btnWear, btnLvUp);
    NODES(engine::Text, txtWear, txtUpgrade, capText);
    NODES(UIEquipMaterialCostItem, nodeCost);

    int equipId_ = 0;
};
