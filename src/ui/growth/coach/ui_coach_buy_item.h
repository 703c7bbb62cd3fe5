// A place of the coaches' shop: who is sold there, for how much, and whether he still is. No page
// has such a shop yet; whoever lists its places sets `grid`, registers the cell and shows it.
#pragma once

#include "ui/growth/coach/ui_coach_item.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

class UICoachBuyItem : public engine::BoundComponent, public IWidget {
  public:
    int grid = 0;

    void OnRegister();
    void Show();
    BOOST_DESCRIBE_CLASS(UICoachBuyItem, (engine::Component, IWidget), (grid), (), ())

  private:
    void OnBuy() const;

    NODES(UICoachItem, coachItem);
    NODES(UIEquipMaterialCostItem, buyCost);
    NODES(engine::Button, buyBtn);
    NODES(engine::SceneObject, buyGo, buyTip);
    int goodID_ = 0;
};
