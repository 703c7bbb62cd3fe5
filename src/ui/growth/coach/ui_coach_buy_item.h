// A cell of the coach shop: the coach, the price, and whether the coach is sold out. No page has a
// coach shop yet. To add one, set `grid`, then call OnRegister() and Show().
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
