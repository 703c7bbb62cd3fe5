// The card over the chosen piece of equipment, where it is worn and improved.
#pragma once

#include "ui/growth/equip/ui_equip_item.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

class UIEquipSelectedtem : public engine::BoundComponent, public IWidget {
  public:
    // Of his own, of what he lacks, and of what cannot rise any more.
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
