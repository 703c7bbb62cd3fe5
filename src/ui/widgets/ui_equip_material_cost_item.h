// Shows a price and whether the player can pay it. Used by the template pieces/PriceButton.prefab.
//
//   canBuy = cost->ShowCostData(price.id(), price.num(), "x");
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

class UIEquipMaterialCostItem : public engine::BoundComponent, public IWidget {
  public:
    // Colours of the amount that the player has. They suit dark backgrounds.
    std::string notEnoughColor = "#ff2a14", enoughColor = "#55c900";

    // Shows how much the player has and needs, such as "3/10". Returns whether this is enough.
    bool ShowCostAndHaveData(int costID, std::int64_t costCount);
    // Shows only the price, such as "x10", and returns whether the player can pay it. Does nothing
    // and returns true if the item or the amount is 0.
    bool ShowCostData(int costID, std::int64_t costCount, const std::string& commonSymbol);
    // Shows only the price, and returns whether the player can pay it. If not, the price has the
    // colour notEnoughColor.
    bool ShowCostDataCol(int costID, std::int64_t costCount, const std::string& commonSymbol);

    BOOST_DESCRIBE_CLASS(UIEquipMaterialCostItem, (engine::Component, IWidget),
                         (notEnoughColor, enoughColor), (), ())

  private:
    bool Show(int costID, std::int64_t costCount, const std::string& commonSymbol, bool isColored);

    NODES(engine::Image, itemIcon);
    NODES(engine::Text, costText);
};
